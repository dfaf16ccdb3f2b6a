import { expect, test, vi } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { submitConsoleDecision } from '#testing/submitConsoleDecision.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { BlogNews } from '../models/BlogNews.ts';
import { defaultBlogPicture } from '../models/defaultPictures.ts';
import { BlogRepo } from './BlogRepo.ts';

const repo = BlogRepo.instance;
const { documents } = await servicesForTests();
const code = uniqueId('category');
const store = (collection: string, data: StoredMap) =>
  documents.write({ kind: 'replace', path: `${collection}/${uniqueId('blog')}`, data });
const listed = async () =>
  (await repo.getBlogNews()).items.filter(({ blogCategoryId }) => blogCategoryId === code).map(({ title }) => title);

test('the blog lists confirmed posts that are not deleted, newest first and undated ones last', async () => {
  const posts: [title: string, more: StoredMap][] = [
    ['undated', {}],
    ['old', { date_time: new Timestamp(1000) }],
    ['new', { date_time: new Timestamp(2000) }],
    ['withdrawn', { deleted: true }],
    ['unread', { is_confirmed: false }],
  ];
  for (const [title, more] of posts)
    await store('blog_news', { title, blog_category_id: code, is_confirmed: true, deleted: false, ...more });
  expect(await listed()).toEqual(['new', 'old', 'undated']);

  await store('blog_categories', { code, deleted: false });
  await store('blog_categories', { code: `${code}gone`, deleted: true });
  const codes = (await repo.getBlogCategories()).items.map((category) => category.code);
  expect(codes.filter((one) => one?.startsWith(code))).toEqual([code]);

  const read = vi.spyOn(FirestoreService.instance, 'getCollectionListWithCondition');
  read.mockRejectedValue(new Error('offline'));
  const unread = await Promise.all([repo.getBlogNews(), repo.getBlogCategories()]);
  read.mockRestore();
  expect(unread.map(({ hasFailed }) => hasFailed)).toEqual([true, true]);
});

test('a new post is listed once it is approved', async () => {
  const uid = uniqueId('author');
  await signInAs(uid, { uid, user_app_language: 'en' });
  const written = { userId: uid, isConfirmed: false, isQesh: false, blogCategoryId: `${code}` };
  const post = new BlogNews({ ...written, title: 'mine', pickedImages: [new File(['garden'], 'a.jpg')] });
  expect(await repo.createNewBlogNews(post)).toBe(true);
  expect(await (await fetch(serviceAddress(`${post.imageUrl}`))).text()).toBe('garden');
  expect(await listed()).not.toContain('mine');
  expect(await submitConsoleDecision('blog-posts', `blog_news/${post.id}`, 'confirm')).toBe(true);
  expect((await listed())[0]).toBe('mine');

  const bare = new BlogNews({ ...written, title: 'bare' });
  await repo.createNewBlogNews(bare);
  expect(await documents.read(`blog_news/${bare.id}`)).toMatchObject({ image_url: null });
  await submitConsoleDecision('blog-posts', `blog_news/${bare.id}`, 'confirm');
  expect((await repo.getBlogNews()).items.find(({ id }) => id === bare.id)?.imageUrl).toBe(defaultBlogPicture);

  const another = new BlogNews({ ...written, userId: uniqueId('other') });
  expect([await repo.createNewBlogNews(another), another.id]).toEqual([false, undefined]);
});
