/** Parses a price, which is a number or a text such as "5,900". */
export function parsePrice(price: unknown): number | undefined {
  if (typeof price !== 'string' && typeof price !== 'number') return undefined;
  const text = `${price}`.replaceAll(',', '').trim();
  return text && Number.isFinite(Number(text)) ? Number(text) : undefined;
}
