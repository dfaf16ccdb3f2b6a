import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { choosePicture } from '#core/screens/media/chooseMedia.tsx';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { DropDownRow } from '#core/widgets/forms/DropDownRow.tsx';
import { FilesRow } from '#core/widgets/forms/FilesRow.tsx';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { LongTextRow, TextRow } from '#core/widgets/forms/TextRow.tsx';
import { useFormDraft } from '#core/widgets/useFormDraft.ts';
import { blogCategoryName } from './blogCategoryName.ts';
import { NewBlogNewsScreenProvider } from './NewBlogNewsScreenProvider.ts';

/** Form to submit a blog post. The platform reviews it before publication. */
export const NewBlogNewsScreen = observer(function NewBlogNewsScreen() {
  const screen = useEntry();
  const [post] = useFormDraft('post', screen.close, (close) => new NewBlogNewsScreenProvider(close));

  return (
    <FormScreen
      title={tr('add_the_news')}
      submitLabel={tr('sending')}
      canSend={post.isNextEnabled}
      onSubmit={post.createBlogNews}
    >
      <AsyncView data={post.categories}>
        {(categories) => (
          <>
            <TextRow
              model={post}
              name="fullName"
              label="full_name_three"
              hint="type_here_full_name_three"
              autoComplete="name"
            />
            <TextRow
              model={post}
              name="phone"
              label="phone_num"
              hint="type_here_phone_number"
              phone="+966"
              autoComplete="tel"
            />
            <FilesRow model={post} name="pickedFiles" prompt="pick_news_image" pickFiles={choosePicture} />
            <TextRow model={post} name="title" label="news_title" hint="type_here_news_title" />
            <DropDownRow
              model={post}
              name="categoryCode"
              label="news_category"
              choices={categories.map((category) => ({
                value: category.code ?? '',
                label: blogCategoryName(category),
              }))}
            />
            <LongTextRow model={post} name="content" label="news_content" hint="type_here_news_content" rows={6} />
          </>
        )}
      </AsyncView>
    </FormScreen>
  );
});
