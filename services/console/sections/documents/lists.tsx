import type { FoundDocument, Path } from '#wire/documents.ts';
import { useTexts } from '../../../serverPages/language.ts';
import { EmptyState, NextPageLink } from '../../components.tsx';
import { DocumentLink } from './DocumentLink.tsx';
import { linkTo, pictureOf, previewFieldsOf } from './preview.ts';
import { Value } from './Value.tsx';

export type Collection = { path: Path; count: number };

export function CollectionList({ collections }: { collections: Collection[] }) {
  return (
    <ul className="tiles">
      {collections.map(({ path, count }) => (
        <li key={path}>
          <a className="tile" href={linkTo(path)}>
            <strong>{path.split('/').pop()}</strong>
            <small>{count}</small>
          </a>
        </li>
      ))}
    </ul>
  );
}

/** Links to all documents and collections above this path. */
export function Breadcrumbs({ path }: { path: Path }) {
  const t = useTexts();
  const steps = path.split('/');
  return (
    <p className="way">
      <a href="/console/documents">{t('البيانات', 'Documents')}</a>
      {steps.slice(0, -1).map((step, n) => {
        const path = steps.slice(0, n + 1).join('/');
        return (
          <a key={path} href={linkTo(path)}>
            {step}
          </a>
        );
      })}
    </p>
  );
}

type DocumentListProps = { path: Path; documents: FoundDocument[]; hasMore: boolean };

export function DocumentList({ path, documents, hasMore }: DocumentListProps) {
  const t = useTexts();
  const last = documents.at(-1);
  return (
    <>
      <Breadcrumbs path={path} />
      <h1>{path.split('/').pop()}</h1>
      {!last && <EmptyState>{t('لا توجد مستندات.', 'No documents.')}</EmptyState>}
      <ul className="cards" id="documents" data-refresh>
        {documents.map((document) => (
          <li key={document.id}>
            <DocumentLink document={document} picture={pictureOf(document.data)}>
              <code>{document.id}</code>
              <p className="facts">
                {previewFieldsOf(document.data).map(([key, value]) => (
                  <span key={key}>
                    <small>{key}</small> <Value name={key} value={value} />
                  </span>
                ))}
              </p>
            </DocumentLink>
          </li>
        ))}
      </ul>
      <NextPageLink href={hasMore && last ? `${linkTo(path)}?after=${encodeURIComponent(last.id)}` : undefined} />
    </>
  );
}
