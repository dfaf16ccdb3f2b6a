import type { FoundDocument, Path } from '#wire/documents.ts';
import { useTexts } from '../../../serverPages/language.ts';
import { Empty, NextPage } from '../../parts.tsx';
import { DocumentLink } from './DocumentLink.tsx';
import { factsOf, linkTo, pictureOf } from './looks.ts';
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

/** Breadcrumbs: links to everything above a collection or document. */
export function Way({ to }: { to: Path }) {
  const t = useTexts();
  const steps = to.split('/');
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
      <Way to={path} />
      <h1>{path.split('/').pop()}</h1>
      {!last && <Empty>{t('لا توجد مستندات.', 'No documents.')}</Empty>}
      <ul className="cards" id="documents" data-refresh>
        {documents.map((document) => (
          <li key={document.id}>
            <DocumentLink of={document} picture={pictureOf(document.data)}>
              <code>{document.id}</code>
              <p className="facts">
                {factsOf(document.data).map(([key, value]) => (
                  <span key={key}>
                    <small>{key}</small> <Value name={key} of={value} />
                  </span>
                ))}
              </p>
            </DocumentLink>
          </li>
        ))}
      </ul>
      <NextPage href={hasMore && last ? `${linkTo(path)}?after=${encodeURIComponent(last.id)}` : undefined} />
    </>
  );
}
