import { makeAutoObservable } from 'mobx';
import { itemsOf } from '#core/data/Page.ts';
import type { BlogCategory } from '#core/models/BlogCategory.ts';
import type { BlogNews } from '#core/models/BlogNews.ts';
import { BlogRepo } from '#core/repositories/BlogRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';

/** State of the blog. All posts are loaded once, and then filtered by category on the device. */
export class QeshBlogScreenProvider {
  readonly blog = new AsyncData(readBlog);
  /** Code of the selected category. Absent if all posts are shown. */
  categoryChoice: string | undefined;

  constructor() {
    makeAutoObservable(this, { blog: false }, { autoBind: true });
  }

  start(): void {
    void this.blog.start();
  }

  get categories(): BlogCategory[] {
    return this.blog.value?.categories ?? [];
  }

  get shownNews(): BlogNews[] {
    const { categoryChoice } = this;
    const allNews = this.blog.value?.allNews ?? [];
    return categoryChoice === undefined
      ? allNews
      : allNews.filter(({ blogCategoryId }) => blogCategoryId === categoryChoice);
  }

  onChoiceClick(code: string | undefined): void {
    this.categoryChoice = code;
  }

  categoryOf({ blogCategoryId }: BlogNews): BlogCategory | undefined {
    return this.categories.find(({ code }) => code === blogCategoryId);
  }
}

async function readBlog() {
  const repo = BlogRepo.instance;
  const [categories, allNews] = await Promise.all([repo.getBlogCategories(), repo.getBlogNews()]);
  return { categories: itemsOf(categories), allNews: itemsOf(allNews) };
}
