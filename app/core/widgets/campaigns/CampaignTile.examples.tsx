import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { ListingCategory } from '#core/models/ListingCategory.ts';
import { Name } from '#core/models/Name.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { Timestamp } from '#wire/values.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { BaseScaffold } from '../frames/BaseScaffold.tsx';
import { CampaignTile } from './CampaignTile.tsx';

const day = 24 * 60 * 60 * 1000;
const photo = '/pictures/blog.jpg';
const villa = new ListingCategory({ name: new Name({ ar: 'فيلا للبيع', en: 'Villa for sale' }) });

const card = (values: Partial<Campaign>, category: ListingCategory | undefined = villa) =>
  observer(() => (
    <CampaignTile
      category={category}
      campaign={
        new Campaign({
          campaignNumber: 'RL00707',
          price: 1_250_000,
          area: 350,
          locationName: 'حي النرجس، الرياض',
          imagesURLs: [photo],
          isActive: true,
          dateTime: Timestamp.fromMillis(Date.now() - 3 * day),
          ...values,
        })
      }
    />
  ));

export const Usual = card({});
export const Special = card({ campaignType: 'special' });
export const PlatformOffer = card({ isQeshOffer: true, campaignType: 'special' });
export const UnderReview = card({ status: 'pending', isActive: false });
export const VerifiedDeed = card({
  verifiedBuildingInstrumentNumber: '310112345678',
  verifiedBuildingIsConfirmed: true,
});
export const ForRent = card({ rentType: 'quarterly', price: 46_000.5 });
export const WithoutPictures = card({ imagesURLs: [] });
export const BrokenPicture = card({ imagesURLs: ['data:image/png,broken'] });
export const VeryLong = card(
  {
    price: 12_345_678_901,
    rentType: 'quarterly',
    locationName: 'طريق '.repeat(40),
    isQeshOffer: true,
    campaignType: 'special',
    verifiedBuildingInstrumentNumber: '310112345678',
    verifiedBuildingIsConfirmed: true,
  },
  new ListingCategory({ name: Name.ofText('Event hall with gardens '.repeat(8)) }),
);
export const NothingKnown = card(
  { price: undefined, area: undefined, locationName: undefined, dateTime: undefined },
  new ListingCategory(),
);

/** Their own says that it has to be renewed. */
export const OwnAndExpired = observer(() => {
  const Card = card({ isActive: false, needUpdate: true, advertiserUID: SettingsProvider.instance.appUser?.uid });
  return <Card />;
});

const Thousand = observer(() => (
  <BaseScaffold title={tr('campaigns')}>
    <div style={{ display: 'grid', gap: '0.8rem', padding: '1.2rem' }}>
      {Array.from({ length: 1000 }, (_, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never move
        <CampaignTile key={place} campaign={new Campaign({ id: `listing${701 + (place % 300)}` })} category={villa} />
      ))}
    </div>
  </BaseScaffold>
));

export const LongListOfStoredOnes = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<Thousand />)}>{tr('campaigns')}</UnfilledButton>
));
