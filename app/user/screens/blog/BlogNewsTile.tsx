import { observer } from 'mobx-react-lite';
import type { BlogCategory } from '#core/models/BlogCategory.ts';
import type { BlogNews } from '#core/models/BlogNews.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { CardButton } from '#core/widgets/frames/CardButton.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import { Picture } from '#core/widgets/pictures/Picture.tsx';
import { BlogNewsDetailsScreen } from './BlogNewsDetailsScreen.tsx';
import styles from './BlogNewsTile.module.css';
import { PostDate } from './PostDate.tsx';

interface Props {
  post: BlogNews;
  category: BlogCategory | undefined;
}

/** Preview of a blog post. A tap opens the complete post. */
export const BlogNewsTile = observer(function BlogNewsTile({ post, category }: Props) {
  return (
    <RoundedContainer className={styles.tile}>
      <Picture url={post.imageUrl} className={styles.picture} />
      <div className={styles.line}>
        <CardButton
          className={styles.title}
          dir="auto"
          onClick={() => navigateTo(<BlogNewsDetailsScreen post={post} category={category} />)}
        >
          {isolatePhoneNumbers(post.title)}
        </CardButton>
        <PostDate post={post} />
      </div>
    </RoundedContainer>
  );
});
