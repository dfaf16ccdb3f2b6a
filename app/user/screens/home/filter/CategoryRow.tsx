import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Attributes } from '#core/models/Attributes.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { AttributeCard } from '#core/widgets/attributes/AttributeCard.tsx';
import { DropDown } from '#core/widgets/choices/DropDown.tsx';

interface Props {
  attribute: Attributes;
  categories: ListingCategory[];
  selected: ListingCategory | undefined;
  select: (category: ListingCategory) => void;
}

/** Selects the type of property. Some of the other filters depend on it. */
export const CategoryRow = observer(function CategoryRow({ attribute, categories, selected, select }: Props) {
  return (
    <AttributeCard attribute={attribute} isRow>
      <DropDown
        items={categories.map(({ name }, value) => ({ value, label: name?.localized ?? '' }))}
        value={selected && categories.indexOf(selected)}
        onChange={(place) => select(categories[place] as ListingCategory)}
      >
        {selected?.name?.localized ?? tr('not_selected')}
      </DropDown>
    </AttributeCard>
  );
});
