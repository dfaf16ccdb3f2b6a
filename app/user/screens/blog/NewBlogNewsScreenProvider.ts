import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import { itemsOf } from '#core/data/Page.ts';
import type { OnProgress } from '#core/data/progress.ts';
import { isValidPhone } from '#core/localization/phoneNumbers.ts';
import { tr } from '#core/localization/tr.ts';
import { BlogNews } from '#core/models/BlogNews.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { BlogRepo } from '#core/repositories/BlogRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { save } from '#core/services/save.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';

export class NewBlogNewsScreenProvider {
  fullName = SettingsProvider.instance.appUser?.fullName ?? '';
  phone = SettingsProvider.instance.appUser?.phoneNumber ?? '';
  title = '';
  content = '';
  categoryCode: string | undefined;
  /** The picture of the post. At most one file. */
  pickedFiles: PickedFile[] = [];
  readonly categories = new AsyncData(async () => itemsOf(await BlogRepo.instance.getBlogCategories()));
  readonly record = new BlogNews();
  readonly #close: () => void;

  constructor(close: () => void) {
    this.#close = close;
    makeAutoObservable(this, { categories: false, record: false, pickedFiles: observableRef }, { autoBind: true });
  }

  start(): void {
    void this.categories.start();
  }

  get isNextEnabled(): boolean {
    const isWritten = [this.fullName, this.title, this.content].every((text) => text.trim() !== '');
    return isWritten && isValidPhone(this.phone) && Boolean(this.categoryCode) && this.pickedFiles.length > 0;
  }

  /** Submits the post. It appears in the blog after the platform has approved it. */
  async createBlogNews(): Promise<void> {
    await save(this.store, {
      onSaved: () =>
        FeedbackService.instance.showMessage({
          kind: 'done',
          title: tr('new_news_added'),
          desc: tr('new_news_added_message'),
          onButtonClick: this.#close,
        }),
      record: this.record,
    });
  }

  private store(progress: OnProgress): Promise<boolean> {
    const post = Object.assign(this.record, {
      userId: AuthService.instance.signedInUid(),
      userFullName: this.fullName.trim(),
      userPhone: this.phone,
      title: this.title.trim(),
      content: this.content.trim(),
      blogCategoryId: this.categoryCode,
      isConfirmed: false,
      isQesh: false,
      pickedImages: this.pickedFiles,
    });
    return BlogRepo.instance.createNewBlogNews(post, progress);
  }
}
