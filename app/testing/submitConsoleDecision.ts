import type { Path } from '#wire/documents.ts';
import { servicesForTests } from './services.ts';

/** Submits a decision in a section of the console, as an administrator does. Returns whether it was accepted. */
export async function submitConsoleDecision(
  section: string,
  path: Path,
  choice: string,
  written = '',
): Promise<boolean> {
  const { address } = await servicesForTests();
  const response = await fetch(`${address}/console/${section}`, {
    method: 'POST',
    headers: { origin: address },
    body: new URLSearchParams({ path, choice, written }),
    redirect: 'manual',
  });
  return response.headers.get('location')?.includes('done') === true;
}
