// The stored documents: all collections with their content, and a page to read, change and delete each document.

import { faFolderOpen } from '@fortawesome/free-solid-svg-icons/faFolderOpen';
import { Hono } from 'hono';
import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Services } from '../../../Services.ts';
import { useTexts } from '../../../serverPages/language.ts';
import { EmptyState } from '../../components.tsx';
import type { Section } from '../../Section.ts';
import { DocumentPage, type Draft } from './DocumentPage.tsx';
import { parseDocument, versionOf } from './editing.ts';
import { type Collection, CollectionList, DocumentList } from './lists.tsx';
import { linkTo } from './preview.ts';

const pageSize = 50;

export const documents: Section = {
  name: 'documents',
  title: { ar: 'البيانات', en: 'Documents' },
  icon: faFolderOpen,
  createPages: (services) =>
    new Hono()
      .get('/', async (context) => context.render(<CollectionsPage collections={await findCollections(services)} />))
      .get('/:path{.+}', async (context) => {
        const path = context.req.param('path');
        const content = isDocument(path)
          ? await renderDocument(services, path)
          : await renderCollection(services, path, context.req.query('after'));
        return context.render(content);
      })
      .post('/:path{.+}', async (context) => {
        const path = context.req.param('path');
        const { text, version } = await context.req.parseBody();
        if (typeof text !== 'string') {
          await services.documents.write({ kind: 'delete', path });
          return context.redirect(`${linkTo(path.slice(0, path.lastIndexOf('/')))}?done`);
        }
        const draft = await saveDocument(services, path, text, version);
        if (!draft) return context.redirect(`${linkTo(path)}?done`);
        context.status(400);
        return context.render(await renderDocument(services, path, draft));
      }),
};

const isDocument = (path: Path) => path.split('/').length % 2 === 0;

async function renderDocument(services: Services, path: Path, draft?: Draft) {
  const [data, collections] = await Promise.all([services.documents.read(path), findCollections(services, path)]);
  // A document that was deleted while it was being edited can be saved again.
  if (data || draft) return <DocumentPage path={path} data={data ?? {}} collections={collections} draft={draft} />;
  return <DocumentNotFound collections={collections} />;
}

async function renderCollection({ documents }: Services, path: Path, after: string | undefined) {
  const found = await documents.query({ collection: path, limit: pageSize + 1, after: after ? [after] : undefined });
  return <DocumentList path={path} documents={found.slice(0, pageSize)} hasMore={found.length > pageSize} />;
}

/**
 * Saves the edited text of a document. If the text is not valid or the document has changed meanwhile, nothing is saved
 * and the text is returned for further editing.
 */
async function saveDocument(
  { documents }: Services,
  path: Path,
  text: string,
  version: unknown,
): Promise<Draft | undefined> {
  let data: StoredMap;
  try {
    data = parseDocument(text);
  } catch (error) {
    return { text, error: (error as Error).message };
  }
  return documents.transaction(async (transaction) => {
    if (versionOf((await transaction.read(path)) ?? {}) !== version) return { text };
    await transaction.write({ kind: 'replace', path, data });
  });
}

/** Finds the collections below a document, or all collections at the top level if no document is given. */
async function findCollections({ sql }: Services, document?: Path): Promise<Collection[]> {
  const prefix = document ? `${document}/` : '';
  return sql.query<Collection>(
    `SELECT collection AS path, count(*)::int AS count FROM documents
     WHERE starts_with(collection, $1) AND position('/' IN substr(collection, length($1) + 1)) = 0
     GROUP BY collection ORDER BY collection`,
    [prefix],
  );
}

function CollectionsPage({ collections }: { collections: Collection[] }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('البيانات', 'Documents')}</h1>
      <CollectionList collections={collections} />
    </>
  );
}

function DocumentNotFound({ collections }: { collections: Collection[] }) {
  const t = useTexts();
  return (
    <>
      <EmptyState>{t('هذا المستند غير موجود.', 'This document does not exist.')}</EmptyState>
      <CollectionList collections={collections} />
    </>
  );
}
