import { isArabic } from '#core/localization/language.ts';
import type { BlogCategory } from '#core/models/BlogCategory.ts';

/** In the present language. */
export const nameOf = ({ nameAr, nameEn }: BlogCategory) => (isArabic() ? nameAr : nameEn) ?? '';
