import { isArabic } from '#core/localization/language.ts';
import type { BlogCategory } from '#core/models/BlogCategory.ts';

export const blogCategoryName = ({ nameAr, nameEn }: BlogCategory) => (isArabic() ? nameAr : nameEn) ?? '';
