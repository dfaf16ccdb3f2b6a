import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './OwnerBar.module.css';
import type { OwnerActions, VisibleParts } from './visibleParts.ts';

interface Props {
  parts: VisibleParts;
  /**
   * Key of the text on the button that reports that the property was sold or rented. Advertisements that were created
   * with their category's form have their own key, 'is_completed'. Currently, both keys have the text "Deal done".
   */
  completeLabel: 'pay' | 'is_completed';
  actions: OwnerActions;
}

/** Buttons on the pictures, with which advertisers complete, edit or delete their advertisement. */
export const OwnerBar = observer(function OwnerBar({ parts, completeLabel, actions }: Props) {
  return (
    <div className={styles.bar}>
      {parts.complete && (
        <SmallButton onClick={actions.complete} icon={<Icon name="check" color="action" />}>
          {tr(completeLabel)}
        </SmallButton>
      )}
      {parts.edit && (
        <SmallButton onClick={actions.edit} icon={<Icon name="pen-to-square" color="text" />}>
          {tr('edit')}
        </SmallButton>
      )}
      {parts.delete && (
        <SmallButton onClick={actions.delete} icon={<Icon name="states/bin" color="favourite" />}>
          {tr('delete')}
        </SmallButton>
      )}
    </div>
  );
});

function SmallButton({
  onClick,
  icon,
  children,
}: {
  onClick: OwnerActions['edit'];
  icon: ReactNode;
  children: ReactNode;
}) {
  return (
    onClick && (
      <ButtonFrame className={styles.button} onClick={onClick}>
        {icon}
        {children}
      </ButtonFrame>
    )
  );
}
