import { observer } from 'mobx-react-lite';
import { shortDate } from '#core/localization/dates.ts';
import type { BlogNews } from '#core/models/BlogNews.ts';
import styles from './PostDate.module.css';

/** Date on which a post was submitted. Renders nothing if the date is unknown. */
export const PostDate = observer(function PostDate({ post }: { post: BlogNews }) {
  const date = post.dateTime?.toDate();
  return (
    date && (
      <time className={styles.date} dateTime={date.toISOString()}>
        {shortDate(date)}
      </time>
    )
  );
});
