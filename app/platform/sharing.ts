// How texts and files leave the app: to other apps, and to the clipboard.

/** Within a tap. A browser without a share sheet answers "unavailable". */
export function openShareSheet(title: string, text: string): Promise<'opened' | 'unavailable'> {
  return share({ title, text });
}

/** Within a tap. A browser that shares texts alone, or none of such files, answers "unavailable". */
export async function shareFile(file: File, text: string): Promise<'opened' | 'unavailable'> {
  const shared = { files: [file], text };
  return navigator.canShare?.(shared) ? share(shared) : 'unavailable';
}

async function share(shared: ShareData): Promise<'opened' | 'unavailable'> {
  if (!navigator.share) return 'unavailable';
  try {
    await navigator.share(shared);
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
