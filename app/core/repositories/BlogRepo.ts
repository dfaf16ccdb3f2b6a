// The blog, with posts by users and by the marketplace.

import { type StoredMap, Timestamp } from '#wire/values.ts';
import type { DocumentQuery } from '../data/DocumentQuery.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { logFailure } from '../data/logFailure.ts';
import { newestFirst } from '../data/newestFirst.ts';
import type { Page } from '../data/Page.ts';
import type { OnProgress } from '../data/progress.ts';
import { tryStoreRecord } from '../data/storeRecord.ts';
import { uploadSingleTo } from '../data/uploads.ts';
import { BlogCategory } from '../models/BlogCategory.ts';
import { BlogNews } from '../models/BlogNews.ts';
import type { PickedFile } from '../models/PickedFile.ts';

export class BlogRepo {
  static readonly instance = new BlogRepo();

  getBlogCategories(): Promise<Page<BlogCategory>> {
    return findAll(
      'blog_categories',
      (map) => BlogCategory.fromMap(map),
      (query) => query.where('deleted', 'equal', false),
    );
  }

  /** Returns the approved posts, newest first. */
  async getBlogNews(): Promise<Page<BlogNews>> {
    const page = await findAll(
      'blog_news',
      (map) => BlogNews.fromMap(map),
      (query) => query.where('is_confirmed', 'equal', true).where('deleted', 'not-equal', true),
    );
    return { ...page, items: newestFirst(page.items) };
  }

  /** Uploads the picked images and stores the post for review by an administrator. Returns whether it was stored. */
  async createNewBlogNews(post: BlogNews, progress?: OnProgress): Promise<boolean> {
    const { userId, pickedImages } = post;
    if (!userId) return false;
    return tryStoreRecord('blog_news', post, {
      prepare: async (id) => ({
        // Without a picked image, store no URL, so that the post always shows the current default image.
        imageUrl: await this.uploadBlogNewsImage(pickedImages, id, userId, progress),
        pickedImages: [],
      }),
      initialValues: async () => ({ dateTime: Timestamp.now() }),
    });
  }

  /** Uploads the only file in `files`, if any, and returns its URL. */
  uploadBlogNewsImage(
    files: PickedFile[],
    postId: string,
    uid: string,
    progress?: OnProgress,
  ): Promise<string | undefined> {
    return uploadSingleTo(`users/${uid}/blog_news/${postId}/images`, files, progress);
  }
}

async function findAll<T>(
  path: string,
  builder: (map: StoredMap | undefined) => T | undefined,
  queryBuilder: (query: DocumentQuery) => DocumentQuery,
): Promise<Page<T>> {
  try {
    const items = await FirestoreService.instance.getCollectionListWithCondition({
      path,
      builder,
      queryBuilder,
      limit: Number.POSITIVE_INFINITY,
    });
    return { items };
  } catch (error) {
    logFailure(path, error);
    return { items: [], hasFailed: true };
  }
}
