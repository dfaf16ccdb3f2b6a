import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import nothingYet from '#core/theme/art/states/nothing-yet.svg';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';
import { BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { TitleBar } from '#core/widgets/frames/TitleBar.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { WhenRead } from '#core/widgets/WhenRead.tsx';
import { BlogNewsTile } from './BlogNewsTile.tsx';
import { NewBlogNewsScreen } from './NewBlogNewsScreen.tsx';
import { nameOf } from './nameOf.ts';
import styles from './QeshBlogScreen.module.css';
import { QeshBlogScreenProvider } from './QeshBlogScreenProvider.ts';

/** What people and the platform write about homes. */
export const QeshBlogScreen = observer(function QeshBlogScreen() {
  const blog = useStateObject(() => new QeshBlogScreenProvider());
  return (
    <BackgroundScreen
      imageHeight={120}
      header={
        <>
          <TitleBar title={tr('qesh_blog')} />
          {blog.blog.value && <Categories blog={blog} />}
        </>
      }
      footer={
        <ButtonFrame
          className={styles.add}
          aria-label={tr('add_the_news')}
          onClick={() => navigateTo(<NewBlogNewsScreen />, { mustLogged: true })}
        >
          <Icon name="plus" size={22} />
        </ButtonFrame>
      }
    >
      <WhenRead reading={blog.blog}>{() => <Posts blog={blog} />}</WhenRead>
    </BackgroundScreen>
  );
});

interface Props {
  blog: QeshBlogScreenProvider;
}

const Categories = observer(function Categories({ blog }: Props) {
  return (
    <ChoicesButtonsPicker
      className={styles.categories}
      choices={[
        { value: undefined, label: tr('all') },
        ...blog.categories.map((category) => ({ value: category.code, label: nameOf(category) })),
      ]}
      value={blog.categoryChoice}
      onChange={blog.onChoiceClick}
      selectedColor="action"
      borderRadius={20}
    />
  );
});

const Posts = observer(function Posts({ blog }: Props) {
  const { shownNews } = blog;
  if (shownNews.length === 0) return <EmptyListText picture={nothingYet}>{tr('no_news_found')}</EmptyListText>;
  return (
    <ul className={styles.list}>
      {shownNews.map((post) => (
        <li key={post.id}>
          <BlogNewsTile post={post} category={blog.categoryOf(post)} />
        </li>
      ))}
    </ul>
  );
});
