/** The number as shown to users, without the prefix "RL00" (advertisement), "RO00" (order) or "RS00" (paid ad). */
export const withoutNumberPrefix = (number: string) => number.replaceAll(/R[LOS]00/g, '');
