import { Attributes } from './Attributes.ts';
import { integer, nested, nestedList } from './fields.ts';
import { Name } from './Name.ts';
import { record } from './record.ts';

/** One page of a category's form. */
export class Pages extends record({
  name: nested('name', () => Name).leftOutWhenAbsent(),
  pageNumber: integer('page_number'),
  attributes: nestedList('attributes', () => Attributes).or([]),
}) {
  /** The attribute on whose answer a dependent one hangs: the first of their group. */
  parentOf(child: Attributes): Attributes | undefined {
    return this.attributes.find((attribute) => attribute.relatedId === child.relatedId);
  }

  /** A dependent attribute applies while its parent is answered, and answered as it asks for. */
  applies(attribute: Attributes): boolean {
    if (!attribute.isChild) return true;
    const answer = this.parentOf(attribute)?.answer;
    const wanted = attribute.relatedSelectedValue;
    return answer !== undefined && (wanted === undefined || answer.en === wanted);
  }
}
