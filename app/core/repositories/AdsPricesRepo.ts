// Fees that property owners pay for a deal, and marketing packages that offices and companies can buy.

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

  /** Returns the fee for a sale (`id` is "selling_fees") or a rental ("rental_fees"). */
  async getOwnersDoc(id: string): Promise<Owners | undefined> {
    if (!id) return undefined;
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.ownersDocument(id),
      builder: (map) => Owners.fromMap(map),
    });
  }

  /** Returns a marketing package by its id: "major", "professionalism" or "special". */
  async getOfficesAndCompaniesDoc(id: string): Promise<OfficesCompanies | undefined> {
    if (!id) return undefined;
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.officesCompaniesDocument(id),
      builder: (map) => OfficesCompanies.fromMap(map),
    });
  }
}
