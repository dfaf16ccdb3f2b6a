import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { save } from '#core/navigation/save.tsx';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { DropDown } from '#core/widgets/choices/DropDown.tsx';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { RoundedTextField } from '#core/widgets/forms/RoundedTextField.tsx';
import { UploadImageWidget } from '#core/widgets/forms/UploadImageWidget.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { UploadingFilesGridView } from '#core/widgets/media/UploadingFilesGridView.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { WhenRead } from '#core/widgets/WhenRead.tsx';
import styles from './NewBlogNewsScreen.module.css';
import { NewBlogNewsScreenProvider } from './NewBlogNewsScreenProvider.ts';
import { nameOf } from './nameOf.ts';

/** Sends a post to the platform, which decides whether it is published. */
export const NewBlogNewsScreen = observer(function NewBlogNewsScreen() {
  const screen = useEntry();
  const post = useStateObject(() => new NewBlogNewsScreenProvider());
  const { change, pickedFiles, selectedCategory } = post;

  const send = () =>
    save(post.createBlogNews, {
      saved: () =>
        FeedbackService.instance.tell({
          kind: 'done',
          title: tr('new_news_added'),
          desc: tr('new_news_added_message'),
          next: screen.close,
        }),
    });

  return (
    <BaseScaffold
      title={tr('add_the_news')}
      footer={<BottomFooterButton onClick={post.isNextEnabled ? send : undefined}>{tr('sending')}</BottomFooterButton>}
    >
      <WhenRead reading={post.categories}>
        {(categories) => (
          <div className={styles.page}>
            <RoundedContainer className={styles.card}>
              <RoundedTextField
                label={tr('full_name_three')}
                placeholder={tr('type_here_full_name_three')}
                autoComplete="name"
                value={post.fullName}
                onChange={(fullName) => change({ fullName })}
              />
            </RoundedContainer>
            <RoundedContainer className={styles.card}>
              <RoundedTextField
                label={tr('phone_num')}
                placeholder={tr('type_here_phone_number')}
                autoComplete="tel"
                value={post.phone}
                onChange={(phone) => change({ phone })}
              />
            </RoundedContainer>
            {pickedFiles.length === 0 ? (
              <UploadImageWidget onClick={post.selectFiles}>{tr('pick_news_image')}</UploadImageWidget>
            ) : (
              <UploadingFilesGridView files={pickedFiles} onRemove={() => change({ pickedFiles: [] })} />
            )}
            <RoundedContainer className={styles.card}>
              <RoundedTextField
                label={tr('news_title')}
                placeholder={tr('type_here_news_title')}
                value={post.title}
                onChange={(title) => change({ title })}
              />
            </RoundedContainer>
            <RoundedContainer className={styles.category}>
              <h2>{tr('news_category')}</h2>
              <DropDown
                items={categories.map((category) => ({ value: category.code ?? '', label: nameOf(category) }))}
                value={selectedCategory?.code}
                onChange={(chosen) => change({ selectedCategory: categories.find(({ code }) => code === chosen) })}
              >
                {selectedCategory ? nameOf(selectedCategory) : tr('not_selected')}
              </DropDown>
            </RoundedContainer>
            <RoundedContainer className={styles.card}>
              <RoundedTextArea
                label={tr('news_content')}
                placeholder={tr('type_here_news_content')}
                rows={6}
                value={post.content}
                onChange={(content) => change({ content })}
              />
            </RoundedContainer>
          </div>
        )}
      </WhenRead>
    </BaseScaffold>
  );
});
