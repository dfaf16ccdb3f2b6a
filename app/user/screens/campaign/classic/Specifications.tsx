import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { FactRow, Tick } from '../frame/FactRow.tsx';
import { type DisplayedOn, specificationsOf } from './specifications.ts';

/** Rows with the features of the building. */
export const Specifications = observer(function Specifications(props: { campaign: Campaign; on: DisplayedOn }) {
  return specificationsOf(props.campaign, props.on).map(({ label, value }) => (
    <FactRow key={label} label={tr(label)}>
      {value === true ? <Tick /> : value}
    </FactRow>
  ));
});
