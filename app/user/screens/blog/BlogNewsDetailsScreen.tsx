import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { BlogCategory } from '#core/models/BlogCategory.ts';
import type { BlogNews } from '#core/models/BlogNews.ts';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import { Picture } from '#core/widgets/pictures/Picture.tsx';
import styles from './BlogNewsDetailsScreen.module.css';
import { blogCategoryName } from './blogCategoryName.ts';
import { PostDate } from './PostDate.tsx';

interface Props {
  post: BlogNews;
  category: BlogCategory | undefined;
}

/** A complete blog post, with the text direction of its own language. */
export const BlogNewsDetailsScreen = observer(function BlogNewsDetailsScreen({ post, category }: Props) {
  return (
    <BaseScaffold title={tr('news_details')} cards>
      <RoundedContainer className={styles.picture}>
        <Picture url={post.imageUrl} eager />
      </RoundedContainer>
      <Card>
        <header className={styles.head}>
          <h2 dir="auto">{isolatePhoneNumbers(post.title)}</h2>
          <PostDate post={post} />
        </header>
        {category && <p className={styles.category}>{blogCategoryName(category)}</p>}
        <p className={styles.content} dir="auto">
          {isolatePhoneNumbers(post.content)}
        </p>
      </Card>
    </BaseScaffold>
  );
});
