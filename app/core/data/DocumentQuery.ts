import type { Condition, Query } from '#wire/documents.ts';
import type { Stored } from '#wire/values.ts';

/** Immutable query builder: `query.where('deleted', 'equal', false).orderBy('date_time', 'descending')`. */
export class DocumentQuery {
  constructor(readonly query: Query) {}

  where<Is extends Condition['is']>(key: string, is: Is, value: Is extends 'in' ? Stored[] : Stored): DocumentQuery {
    const condition = { key, is, value } as Condition;
    return new DocumentQuery({ ...this.query, where: [...(this.query.where ?? []), condition] });
  }

  /** Documents without the key are left out of the result. */
  orderBy(key: string, direction: 'ascending' | 'descending' = 'ascending'): DocumentQuery {
    const ordering = { key, descending: direction === 'descending' };
    return new DocumentQuery({ ...this.query, order: [...(this.query.order ?? []), ordering] });
  }
}
