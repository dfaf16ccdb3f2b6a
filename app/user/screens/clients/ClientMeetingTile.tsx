import { observer } from 'mobx-react-lite';
import { shortDateAndTime } from '#core/localization/dates.ts';
import type { ClientMeeting } from '#core/models/ClientMeeting.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { Card } from '#core/widgets/frames/Card.tsx';
import { CardButton } from '#core/widgets/frames/CardButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import styles from './ClientMeetingTile.module.css';

/** Note about a meeting with a client. A tap opens the attached file, if there is one. */
export const ClientMeetingTile = observer(function ClientMeetingTile({ meeting }: { meeting: ClientMeeting }) {
  const { description, fileUrl } = meeting;
  const time = meeting.reminderTime?.toDate();
  return (
    <Card className={styles.tile}>
      <div className={styles.note}>
        {fileUrl ? (
          <CardButton dir="auto" onClick={() => DynamicLinkService.instance.launchURL(fileUrl)}>
            {isolatePhoneNumbers(description)}
          </CardButton>
        ) : (
          <p dir="auto">{isolatePhoneNumbers(description)}</p>
        )}
      </div>
      <div className={styles.foot}>
        {time && (
          <time dateTime={time.toISOString()}>
            <bdi>{shortDateAndTime(time)}</bdi>
          </time>
        )}
        {fileUrl && <Icon name="paperclip" size={14} />}
      </div>
    </Card>
  );
});
