// The stored documents: all collections with their content, and a page to read, change and delete each document.

import { faFolderOpen } from '@fortawesome/free-solid-svg-icons/faFolderOpen';
import { Hono } from 'hono';
import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Services } from '../../../Services.ts';
import { useTexts } from '../../../serverPages/language.ts';
import { Empty } from '../../parts.tsx';
import type { Section } from '../../Section.ts';
import { DocumentPage, type Draft } from './DocumentPage.tsx';
import { fromText, versionOf } from './editing.ts';
import { type Collection, CollectionList, DocumentList } from './lists.tsx';
import { linkTo } from './looks.ts';

const pageSize = 50;

export const documents: Section = {
  name: 'documents',
  title: { ar: 'البيانات', en: 'Documents' },
  icon: faFolderOpen,
  pages: (services) =>
    new Hono()
      .get('/', async (context) => context.render(<Start collections={await collectionsUnder(services)} />))
      .get('/:path{.+}', async (context) => {
        const path = context.req.param('path');
        const content = isDocument(path)
          ? await drawDocument(services, path)
          : await drawCollection(services, path, context.req.query('after'));
        return context.render(content);
      })
      .post('/:path{.+}', async (context) => {
        const path = context.req.param('path');
        const { text, version } = await context.req.parseBody();
        if (typeof text !== 'string') {
          await services.documents.write({ kind: 'delete', path });
          return context.redirect(`${linkTo(path.slice(0, path.lastIndexOf('/')))}?done`);
        }
        const draft = await save(services, path, text, version);
        if (!draft) return context.redirect(`${linkTo(path)}?done`);
        context.status(400);
        return context.render(await drawDocument(services, path, draft));
      }),
};

const isDocument = (path: Path) => path.split('/').length % 2 === 0;

async function drawDocument(services: Services, path: Path, draft?: Draft) {
  const [data, collections] = await Promise.all([services.documents.read(path), collectionsUnder(services, path)]);
  // A document that was deleted while it was being edited can be saved again.
  if (data || draft) return <DocumentPage path={path} data={data ?? {}} collections={collections} draft={draft} />;
  return <Missing collections={collections} />;
}

async function drawCollection({ documents }: Services, path: Path, after: string | undefined) {
  const found = await documents.query({ collection: path, limit: pageSize + 1, after: after ? [after] : undefined });
  return <DocumentList path={path} documents={found.slice(0, pageSize)} hasMore={found.length > pageSize} />;
}

/** Returns a draft if the text could not be saved, because it has a mistake or the document has changed meanwhile. */
async function save({ documents }: Services, path: Path, text: string, version: unknown): Promise<Draft | undefined> {
  let data: StoredMap;
  try {
    data = fromText(text);
  } catch (error) {
    return { text, mistake: (error as Error).message };
  }
  return documents.transaction(async (inner) => {
    if (versionOf((await inner.read(path)) ?? {}) !== version) return { text };
    await inner.write({ kind: 'replace', path, data });
  });
}

/** The collections below a document, or those at the top level. */
async function collectionsUnder({ sql }: Services, document?: Path): Promise<Collection[]> {
  const start = document ? `${document}/` : '';
  return sql.query<Collection>(
    `SELECT collection AS path, count(*)::int AS count FROM documents
     WHERE starts_with(collection, $1) AND position('/' IN substr(collection, length($1) + 1)) = 0
     GROUP BY collection ORDER BY collection`,
    [start],
  );
}

function Start({ collections }: { collections: Collection[] }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('البيانات', 'Documents')}</h1>
      <CollectionList collections={collections} />
    </>
  );
}

function Missing({ collections }: { collections: Collection[] }) {
  const t = useTexts();
  return (
    <>
      <Empty>{t('هذا المستند غير موجود.', 'This document does not exist.')}</Empty>
      <CollectionList collections={collections} />
    </>
  );
}
