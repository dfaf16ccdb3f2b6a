import { observer } from 'mobx-react-lite';
import { DynamicLinkService } from '../../../services/DynamicLinkService.ts';
import { isolatePhoneNumbers } from '../../../widgets/isolatePhoneNumbers.tsx';
import { useLongPress } from '../useLongPress.ts';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';

/** A text message. A long press copies the text. If it is a link, a tap opens it. */
export const TextBubble = observer(function TextBubble({ item }: ContentProps) {
  const longPressHandlers = useLongPress(item.copyMessage);
  const { content, isLink } = item;
  const text = (
    <span className={styles.text} dir="auto">
      {isolatePhoneNumbers(content)}
    </span>
  );
  if (!isLink)
    return (
      <div {...longPressHandlers} className={styles.bubble}>
        {text}
      </div>
    );
  return (
    <button
      {...longPressHandlers}
      type="button"
      className={`${styles.bubble} ${styles.link}`}
      onClick={() => DynamicLinkService.instance.launchURL(content)}
    >
      {text}
    </button>
  );
});
