import { observer } from 'mobx-react-lite';
import { Timestamp } from '#wire/values.ts';
import { tr } from '../../localization/tr.ts';
import { Campaign } from '../../models/Campaign.ts';
import { ListingCategory } from '../../models/ListingCategory.ts';
import { Name } from '../../models/Name.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { CampaignsRepo } from '../../repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { AsyncData } from '../AsyncData.ts';
import { AsyncView } from '../AsyncView.tsx';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { BaseScaffold } from '../frames/BaseScaffold.tsx';
import { useStateObject } from '../useStateObject.ts';
import { CampaignTile } from './CampaignTile.tsx';

const dayMs = 24 * 60 * 60 * 1000;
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
          dateTime: Timestamp.fromMillis(Date.now() - 3 * dayMs),
          ...values,
        })
      }
    />
  ));

export const Usual = card({});
export const Special = card({ campaignType: 'special' });
export const PlatformOffer = card({ isQeshOffer: true, campaignType: 'special' });
export const UnderReview = card({ status: 'pending', isActive: false });
export const Closed = card({ isActive: false });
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

/** Owners see a reminder to renew their expired advertisement. */
export const OwnAndExpired = observer(() => {
  const Card = card({ isActive: false, needUpdate: true, advertiserUID: SettingsProvider.instance.appUser?.uid });
  return <Card />;
});

/** Loads an advertisement from the seed data. Changes made in the console appear immediately. */
export const Live = () => <CampaignTile campaign={new Campaign({ id: 'listing715' })} category={villa} />;

async function readThousand(): Promise<Campaign[]> {
  const pages = [0, 1, 2, 3, 4, 5].map((pageNumber) =>
    CampaignsRepo.instance.getDynamicFilteredCampaigns([], { pageNumber }),
  );
  const campaigns = (await Promise.all(pages)).flatMap(({ items }) => items);
  return Array.from({ length: 1000 }, (_, index) => campaigns[index % campaigns.length] ?? new Campaign());
}

const Thousand = observer(() => {
  const campaigns = useStateObject(() => new AsyncData(readThousand));
  return (
    <BaseScaffold title={tr('campaigns')}>
      <AsyncView data={campaigns}>
        {(all) => (
          <div style={{ display: 'grid', gap: '0.8rem', padding: '1.2rem' }}>
            {all.map((campaign, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the order never changes
              <CampaignTile key={index} campaign={campaign} category={villa} />
            ))}
          </div>
        )}
      </AsyncView>
    </BaseScaffold>
  );
});

export const ThousandCards = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<Thousand />)}>{tr('campaigns')}</UnfilledButton>
));
