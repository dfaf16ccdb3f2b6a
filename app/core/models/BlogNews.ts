import { defaultBlogPicture } from './defaultPictures.ts';
import { text, timestamp, truth, unstored } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A post of the blog. */
export class BlogNews extends record({
  id: text('id'),
  /** The marketplace's own. */
  isQesh: truth('is_qesh').writesAs(false),
  /** Approved for the blog. */
  isConfirmed: truth('is_confirmed'),
  userId: text('user_id'),
  userFullName: text('user_full_name'),
  userPhone: text('user_phone'),
  imageUrl: text('image_url').startsAs(defaultBlogPicture).readsAs(defaultBlogPicture),
  title: text('title'),
  content: text('content'),
  /** The category's code. */
  blogCategoryId: text('blog_category_id'),
  dateTime: timestamp('date_time'),
  pickedImages: unstored<PickedFile[]>(() => []),
}) {}
