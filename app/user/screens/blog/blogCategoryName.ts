import { isArabic } from '#core/localization/language.ts';
import type { BlogCategory } from '#core/models/BlogCategory.ts';

/** Name of a category in the current language. */
export const blogCategoryName = ({ nameAr, nameEn }: BlogCategory) => (isArabic() ? nameAr : nameEn) ?? '';
