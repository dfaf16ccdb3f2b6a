import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { Pdf } from '../models/Pdf.ts';

export class PdfsRepo {
  static readonly instance = new PdfsRepo();

  /**
   * Where a legal or help document is shown: "terms_conditions", "privacy_policy", "common_questions" or
   * "services_directory". Absent when there is none.
   */
  async getPdf(key: string): Promise<Pdf | undefined> {
    if (!key) return undefined;
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.pdfsCollectionDocument(key),
      builder: (map) => Pdf.fromMap(map),
    });
  }
}
