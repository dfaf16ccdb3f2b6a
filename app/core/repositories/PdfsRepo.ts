import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { Pdf } from '../models/Pdf.ts';

export class PdfsRepo {
  static readonly instance = new PdfsRepo();

  /**
   * Returns a legal or help document with its Arabic and English URLs. Undefined if it does not exist. The keys are
   * "terms_conditions", "privacy_policy", "common_questions" and "services_directory".
   */
  async getPdf(key: string): Promise<Pdf | undefined> {
    if (!key) return undefined;
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.pdfsCollectionDocument(key),
      builder: (map) => Pdf.fromMap(map),
    });
  }
}
