import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { Paragraph } from './Paragraph.tsx';
import { Section } from './Section.tsx';

export const Description = observer(function Description({ campaign: { description } }: { campaign: Campaign }) {
  return (
    description && (
      <Section title={tr('description')}>
        <Paragraph>{description}</Paragraph>
      </Section>
    )
  );
});
