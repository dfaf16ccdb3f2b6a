import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import { useTexts } from '../../../serverPages/language.ts';
import { DeleteButton } from '../../components.tsx';
import { stringifyDocument, versionOf } from './editing.ts';
import { Breadcrumbs, type Collection, CollectionList } from './lists.tsx';
import { linkTo, titleOf } from './preview.ts';
import { Fields } from './Value.tsx';

/** A text that could not be saved, because it has a mistake or the document has changed in the meantime. */
export type Draft = { text: string; error?: string };

type Props = { path: Path; data: StoredMap; collections: Collection[]; draft?: Draft };

export function DocumentPage({ path, data, collections, draft }: Props) {
  const t = useTexts();
  const id = path.split('/').pop();
  return (
    <>
      <Breadcrumbs path={path} />
      <h1>
        <bdi>{titleOf(data, t('ar', 'en')) ?? id}</bdi>
        <code>{path}</code>
      </h1>
      {collections.length > 0 && <CollectionList collections={collections} />}
      <details className="card" open={draft !== undefined}>
        <summary>{t('تعديل', 'Edit')}</summary>
        <form method="post">
          {draft && (
            <p className="wrong">
              {draft.error ??
                t(
                  'تغيّر المستند بعد أن فتحته. احفظ مرة أخرى لتضع هذا النص مكانه.',
                  'The document has changed since you opened it. Save again to replace it with this text.',
                )}
            </p>
          )}
          <input type="hidden" name="version" value={versionOf(data)} />
          <textarea
            name="text"
            rows={24}
            dir="ltr"
            spellCheck={false}
            defaultValue={draft?.text ?? stringifyDocument(data)}
          />
          <button type="submit">{t('حفظ', 'Save')}</button>
        </form>
      </details>
      <section className="card" id="fields" data-refresh>
        <Fields data={data} />
      </section>
      <DeleteButton action={linkTo(path)} />
    </>
  );
}
