// How texts leave the app: to other apps, and to the clipboard.

/** Within a tap. A browser without a share sheet answers "unavailable". */
export async function openShareSheet(title: string, text: string): Promise<'opened' | 'unavailable'> {
  if (!navigator.share) return 'unavailable';
  try {
    await navigator.share({ title, text });
    return 'opened';
  } catch (error) {
    // The person has closed it.
    return error instanceof DOMException && error.name === 'AbortError' ? 'opened' : 'unavailable';
  }
}

/** Within a tap. Answers whether the text is there. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return copySelected(text);
  }
}

/** The way of pages that did not come over https. */
function copySelected(text: string): boolean {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.position = 'fixed';
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand('copy');
  field.remove();
  return isCopied;
}
