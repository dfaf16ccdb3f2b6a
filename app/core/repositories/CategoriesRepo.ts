// Categories of property advertisements, sorted by descending priority.

import type { StoredMap } from '#wire/values.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { ListingCategory } from '../models/ListingCategory.ts';

export class CategoriesRepo {
  static readonly instance = new CategoriesRepo();

  /** Returns the categories that are still offered. */
  async getAllCategories(): Promise<ListingCategory[]> {
    const categories = await FirestoreService.instance.getCollectionListWithCondition({
      path: 'categories',
      builder,
      queryBuilder: (query) => query.where('deleted', 'equal', false),
      limit: Number.POSITIVE_INFINITY,
    });
    return sortByPriority(categories);
  }

  /** Includes withdrawn categories, because older advertisements still refer to them. */
  async getAllCategoriesIncludingSuspended(): Promise<ListingCategory[]> {
    return sortByPriority(await FirestoreService.instance.getCollectionList({ path: 'categories', builder }));
  }
}

const builder = (map: StoredMap | undefined, id: string) => ListingCategory.fromMap(map, id);

function sortByPriority(categories: ListingCategory[]): ListingCategory[] {
  return categories.sort((one, other) => (other.priority ?? 1) - (one.priority ?? 1));
}
