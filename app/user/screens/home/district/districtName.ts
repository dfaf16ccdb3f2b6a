import { isArabic } from '#core/localization/language.ts';
import type { District } from '#core/models/District.ts';

export const districtName = ({ districtAr, districtEn }: District) =>
  isArabic() && districtAr ? districtAr : districtEn;
