import type { ClientImportance } from '#core/models/enumerations.ts';
import type { AppColor } from '#core/theme/AppColors.ts';

export const importances = {
  low: { label: 'importance_low', color: 'text' },
  medium: { label: 'importance_medium', color: 'title' },
  high: { label: 'importance_high', color: 'action' },
} as const satisfies Record<ClientImportance, { label: string; color: AppColor }>;
