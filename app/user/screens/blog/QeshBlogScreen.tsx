import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';
import { BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { TitleBar } from '#core/widgets/frames/TitleBar.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { AsyncList } from '#core/widgets/lists/AsyncList.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { BlogNewsTile } from './BlogNewsTile.tsx';
import { blogCategoryName } from './blogCategoryName.ts';
import { NewBlogNewsScreen } from './NewBlogNewsScreen.tsx';
import styles from './QeshBlogScreen.module.css';
import { QeshBlogScreenProvider } from './QeshBlogScreenProvider.ts';

/** Blog about homes. Both users and the marketplace itself write posts. */
export const QeshBlogScreen = observer(function QeshBlogScreen() {
  const provider = useStateObject(() => new QeshBlogScreenProvider());
  return (
    <BackgroundScreen
      imageHeight={110}
      header={
        <>
          <TitleBar title={tr('qesh_blog')} />
          {provider.blog.value && <Categories provider={provider} />}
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
      <Cards className={styles.page}>
        <AsyncList
          data={provider.blog}
          items={provider.shownNews}
          emptyText={tr('no_news_found')}
          loading={<EmptyListLoader />}
        >
          {(post) => <BlogNewsTile key={post.id} post={post} category={provider.categoryOf(post)} />}
        </AsyncList>
      </Cards>
    </BackgroundScreen>
  );
});

interface Props {
  provider: QeshBlogScreenProvider;
}

const Categories = observer(function Categories({ provider }: Props) {
  return (
    <ChoicesButtonsPicker
      className={styles.categories}
      choices={[
        { value: undefined, label: tr('all') },
        ...provider.categories.map((category) => ({ value: category.code, label: blogCategoryName(category) })),
      ]}
      value={provider.categoryChoice}
      onChange={provider.onChoiceClick}
      selectedColor="action"
      borderRadius={20}
    />
  );
});
