/** Loads the whole app anew, in its newest build. Without a network the present one stays, since it still works. */
export async function reloadApp(): Promise<void> {
  const answer = await fetch('/', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  if (answer?.ok) location.reload();
}
