import { defaultBlogPicture } from './defaultPictures.ts';
import { boolean, text, timestamp, transient } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A blog post. */
export class BlogNews extends record({
  id: text('id'),
  /** Whether the marketplace itself wrote the post. */
  isQesh: boolean('is_qesh').writesAs(false),
  /** Whether the post is approved for publication. */
  isConfirmed: boolean('is_confirmed'),
  userId: text('user_id'),
  userFullName: text('user_full_name'),
  userPhone: text('user_phone'),
  imageUrl: text('image_url').startsAs(defaultBlogPicture).readsAs(defaultBlogPicture),
  title: text('title'),
  content: text('content'),
  /** `code` of the category, not its id. */
  blogCategoryId: text('blog_category_id'),
  dateTime: timestamp('date_time'),
  pickedImages: transient<PickedFile[]>(() => []),
}) {}
