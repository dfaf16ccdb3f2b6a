// Advertising prices: one table for property owners, one for offices and companies.

import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { OfficesCompanies } from '../models/OfficesCompanies.ts';
import { Owners } from '../models/Owners.ts';

export class AdsPricesRepo {
  static readonly instance = new AdsPricesRepo();

  getOwners(): Promise<Owners[]> {
    return FirestoreService.instance.getCollectionList({
      path: FirestorePath.ownersCollection,
      builder: (map) => Owners.fromMap(map),
    });
  }

  getOfficesCompanies(): Promise<OfficesCompanies[]> {
    return FirestoreService.instance.getCollectionList({
      path: FirestorePath.officesCompaniesCollection,
      builder: (map) => OfficesCompanies.fromMap(map),
    });
  }

  /** `id` is "selling_fees" or "rental_fees". Returns undefined if the document does not exist. */
  async getOwnersDoc(id: string): Promise<Owners | undefined> {
    if (!id) return undefined;
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.ownersDocument(id),
      builder: (map) => Owners.fromMap(map),
    });
  }

  /** `id` is "major", "professionalism" or "special". Returns undefined if the document does not exist. */
  async getOfficesAndCompaniesDoc(id: string): Promise<OfficesCompanies | undefined> {
    if (!id) return undefined;
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.officesCompaniesDocument(id),
      builder: (map) => OfficesCompanies.fromMap(map),
    });
  }
}
