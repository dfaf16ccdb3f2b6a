import { Attributes } from './Attributes.ts';
import { integer, nested, nestedList } from './fields.ts';
import { Name } from './Name.ts';
import { record } from './record.ts';

/** One page of a category's form. */
export class Pages extends record({
  name: nested('name', () => Name).omitIfAbsent(),
  pageNumber: integer('page_number'),
  attributes: nestedList('attributes', () => Attributes).or([]),
}) {
  /** The attribute that `child` depends on: the first one with the same `relatedId`. */
  parentOf(child: Attributes): Attributes | undefined {
    return this.attributes.find((attribute) => attribute.relatedId === child.relatedId);
  }

  /** Whether to show the attribute. A dependent attribute is only shown if its parent has a matching answer. */
  applies(attribute: Attributes): boolean {
    if (!attribute.isChild) return true;
    const answer = this.parentOf(attribute)?.answer;
    const requiredAnswer = attribute.relatedSelectedValue;
    return answer !== undefined && (requiredAnswer === undefined || answer.en === requiredAnswer);
  }
}
