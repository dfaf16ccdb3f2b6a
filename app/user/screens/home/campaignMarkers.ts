// Markers of advertisements on the map: bubbles that show the price.

import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { AppColors } from '#core/theme/AppColors.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import { campaignMarkerBitmap } from '#core/widgets/map/markerPictures.ts';

interface MarkerState {
  /** Whether the user has opened the advertisement before. */
  isSeen?: boolean;
  isSelected?: boolean;
}

export function markerColor({ campaignType, isQeshOffer }: Campaign, { isSeen, isSelected }: MarkerState = {}): string {
  if (isSelected) return AppColors.action;
  if (campaignType === 'special') return isSeen ? AppColors.specialSeen : AppColors.special;
  if (isQeshOffer) return AppColors.special;
  return isSeen ? AppColors.seen : AppColors.title;
}

export function markerZIndex({ campaignType }: Campaign, { isSelected }: MarkerState = {}): number {
  if (isSelected) return 200;
  return campaignType === 'special' ? 100 : 0;
}

/** Returns a short price such as "2.5 M". Millions start at 999,950, which would otherwise become "1000.0 K". */
export function getMarkerPriceText(price = 0): string {
  if (price >= 999_950) return `${toOneDecimal(price / 1_000_000)} ${tr('million')}`;
  if (price >= 1000) return `${toOneDecimal(price / 1000)} ${tr('thousand')}`;
  return `${toOneDecimal(price)} ${tr('rial_short')}`;
}

/** Rounds first, because `(1.45).toFixed(1)` returns "1.4". */
const toOneDecimal = (amount: number) => (Math.round(amount * 10) / 10).toFixed(1);

/** Returns undefined for an advertisement without a position. */
export function campaignMarker(campaign: Campaign, state: MarkerState, onTap: () => void): MapMarker | undefined {
  const { id = '', locationPoint, price } = campaign;
  if (!locationPoint) return undefined;
  return {
    id,
    position: locationPoint,
    picture: campaignMarkerBitmap(markerColor(campaign, state), getMarkerPriceText(price), AppColors.surface),
    zIndex: markerZIndex(campaign, state),
    onTap,
  };
}
