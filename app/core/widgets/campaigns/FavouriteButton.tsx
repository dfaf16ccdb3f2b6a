import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Favourites } from '../../services/Favourites.ts';
import type { AppColor } from '../../theme/AppColors.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './FavouriteButton.module.css';

interface Props {
  campaignId: string;
  /** Size of the heart in tenths of a rem. */
  size?: number;
  /** Color of the heart while the advertisement is not a favourite. */
  color?: AppColor;
  className?: string | undefined;
}

/** Button that adds an advertisement to the signed-in user's favourites or removes it from them. */
export const FavouriteButton = observer(function FavouriteButton({
  campaignId,
  size = 13,
  color = 'text',
  className,
}: Props) {
  const { includes, toggle } = Favourites.instance;
  const isFavourite = includes(campaignId);
  return (
    <ButtonFrame
      className={clsx(styles.button, className)}
      aria-label={tr('favourite')}
      aria-pressed={isFavourite}
      onClick={() => toggle(campaignId)}
    >
      <Icon name={isFavourite ? 'heart' : 'regular/heart'} size={size} color={isFavourite ? 'favourite' : color} />
    </ButtonFrame>
  );
});
