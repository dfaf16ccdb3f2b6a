// Shares texts and files with other apps, and copies text to the clipboard.

/** Must be called within a user gesture. Returns "unavailable" if the browser has no share sheet. */
export function openShareSheet(title: string, text: string): Promise<'opened' | 'unavailable'> {
  return share({ title, text });
}

/** Must be called within a user gesture. Returns "unavailable" if the browser cannot share files of this type. */
export async function shareFile(file: File, text: string): Promise<'opened' | 'unavailable'> {
  const data = { files: [file], text };
  return navigator.canShare?.(data) ? share(data) : 'unavailable';
}

async function share(shared: ShareData): Promise<'opened' | 'unavailable'> {
  if (!navigator.share) return 'unavailable';
  try {
    await navigator.share(shared);
    return 'opened';
  } catch (error) {
    // An AbortError means that the share sheet was open and the user has closed it.
    return error instanceof DOMException && error.name === 'AbortError' ? 'opened' : 'unavailable';
  }
}

/** Must be called within a user gesture. Returns whether the text was copied. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return copyWithSelection(text);
  }
}

/** Fallback for pages loaded over plain HTTP, where the Clipboard API is missing. */
function copyWithSelection(text: string): boolean {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.position = 'fixed';
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand('copy');
  field.remove();
  return isCopied;
}
