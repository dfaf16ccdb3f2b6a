import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { choosePicture } from '#core/screens/media/chooseMedia.tsx';
import { DropDownRow } from '#core/widgets/forms/DropDownRow.tsx';
import { FilesRow } from '#core/widgets/forms/FilesRow.tsx';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { LongTextRow, TextRow } from '#core/widgets/forms/TextRow.tsx';
import { useUnsentAnswers } from '#core/widgets/useUnsentAnswers.ts';
import { WhenRead } from '#core/widgets/WhenRead.tsx';
import { NewBlogNewsScreenProvider } from './NewBlogNewsScreenProvider.ts';
import { nameOf } from './nameOf.ts';

/** Form to submit a blog post. The platform reviews it before publication. */
export const NewBlogNewsScreen = observer(function NewBlogNewsScreen() {
  const screen = useEntry();
  const [post] = useUnsentAnswers('post', screen.close, (close) => new NewBlogNewsScreenProvider(close));

  return (
    <FormScreen
      title={tr('add_the_news')}
      button={tr('sending')}
      canSend={post.isNextEnabled}
      send={post.createBlogNews}
    >
      <WhenRead reading={post.categories}>
        {(categories) => (
          <>
            <TextRow
              of={post}
              name="fullName"
              label="full_name_three"
              hint="type_here_full_name_three"
              autoComplete="name"
            />
            <TextRow
              of={post}
              name="phone"
              label="phone_num"
              hint="type_here_phone_number"
              phone="+966"
              autoComplete="tel"
            />
            <FilesRow of={post} name="pickedFiles" prompt="pick_news_image" pick={choosePicture} />
            <TextRow of={post} name="title" label="news_title" hint="type_here_news_title" />
            <DropDownRow
              of={post}
              name="categoryCode"
              label="news_category"
              choices={categories.map((category) => ({ value: category.code ?? '', label: nameOf(category) }))}
            />
            <LongTextRow of={post} name="content" label="news_content" hint="type_here_news_content" rows={6} />
          </>
        )}
      </WhenRead>
    </FormScreen>
  );
});
