// Blog posts by users, which need approval before they are published.

import { faNewspaper } from '@fortawesome/free-solid-svg-icons/faNewspaper';
import { createDecisionSection } from '../createDecisionSection.tsx';
import { updateAndNotify } from '../updateAndNotify.ts';

export const blogPosts = createDecisionSection({
  name: 'blog-posts',
  title: { ar: 'المدونة', en: 'Blog' },
  icon: faNewspaper,
  collection: 'blog_news',
  order: { key: 'date_time', descending: true },
  views: [
    { title: { ar: 'بانتظار المراجعة', en: 'Awaiting review' }, notTrue: 'is_confirmed' },
    { title: { ar: 'المنشورة', en: 'Published' }, equals: { is_confirmed: true } },
  ],
  fields: [
    { key: 'user_full_name', label: { ar: 'الكاتب', en: 'Author' } },
    { key: 'date_time', label: { ar: 'التاريخ', en: 'Date' } },
    { key: 'content', label: { ar: 'النص', en: 'Text' } },
  ],
  choices: [
    {
      name: 'confirm',
      label: { ar: 'نشر', en: 'Publish' },
      isAvailable: ({ is_confirmed }) => is_confirmed !== true,
      // The blog only shows posts with both of these values.
      decide: updateAndNotify(
        ({ data }) => ({ uid: data.user_id }),
        { is_confirmed: true, deleted: false },
        {
          title: { ar: 'نُشر مقالك في المدونة', en: 'Your blog post has been published' },
          body: { ar: 'شكرًا لأنك شاركت تجربتك.', en: 'Thank you for sharing your experience.' },
        },
      ),
    },
  ],
});
