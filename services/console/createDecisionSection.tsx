// A console section for decisions: a list of documents with buttons such as "Approve" and "Reject".

import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { Hono } from 'hono';
import type { FoundDocument, Ordering, Path } from '#wire/documents.ts';
import { decodeMap, encodeMap, type JsonMap } from '#wire/encoding.ts';
import { isStoredMap, type Stored, type StoredMap, type Timestamp } from '#wire/values.ts';
import { withoutNumberPrefix } from '#wire/withoutNumberPrefix.ts';
import type { Services } from '../Services.ts';
import { type Language, type Text, useTexts } from '../serverPages/language.ts';
import { EmptyState, FormattedTime, NextPageLink } from './components.tsx';
import type { Section } from './Section.ts';
import { DocumentLink } from './sections/documents/DocumentLink.tsx';
import { pictureOf, toSafeUrl } from './sections/documents/preview.ts';
import { Value } from './sections/documents/Value.tsx';

export type Choice = {
  name: string;
  label: Text;
  /** Whether the button is red. */
  isDestructive?: boolean;
  /** Label of a text field that must be filled in, such as "Reply". */
  inputLabel?: Text;
  isAvailable(document: StoredMap): boolean;
  /** Carries out the decision. Returns false if nothing was changed. */
  // biome-ignore lint/suspicious/noConfusingVoidType: most choices always work and return nothing
  decide(services: Services, document: FoundDocument, input: string): Promise<boolean | void>;
};

/** A comment on a document, such as a report by a user. */
export type Remark = { author?: Text; text: Text; time: Timestamp | undefined };

type DecisionSectionOptions = {
  name: string;
  title: Text;
  /** Explanation shown above the list. */
  hint?: Text;
  icon: IconDefinition;
  /** Collection of the listed documents. "*" stands for the id of any user, as in "users/*\/bank_transfer". */
  collection: Path;
  order: Ordering;
  /** The filters of the list. The first one is the default. */
  views: {
    title: Text;
    /** Field values that the documents must have. */
    equals?: StoredMap;
    /** Name of a field that must not be true. */
    notTrue?: string;
    /** An additional condition in SQL. */
    where?: string;
  }[];
  /** Returns the fields from which the list takes a document's title and picture. Default: all fields. */
  getPreviewData?(document: StoredMap): StoredMap | undefined;
  /** The field with the picture to show. By default the first picture in the document. */
  pictureField?: string;
  /** `valueNames` translates stored texts. Booleans need no names: they are shown as "Yes" and "No". */
  fields: { key: string; label: Text; valueNames?: Record<string, Text> }[];
  /** Additional values for `fields`, read from other documents. */
  loadExtraValues?(services: Services, document: FoundDocument): Promise<StoredMap>;
  loadRemarks?(services: Services, document: FoundDocument): Promise<Remark[]>;
  choices: Choice[];
};

const pageSize = 30;
const maxRemarkLength = 500;

export function createDecisionSection(options: DecisionSectionOptions): Section {
  const { name, title, icon, views, choices } = options;
  return {
    name,
    title,
    icon,
    createPages: (services) =>
      new Hono()
        .get('/', async (context) => {
          const view = views[Number(context.req.query('view'))] ? Number(context.req.query('view')) : 0;
          const skip = Number(context.req.query('skip')) || 0;
          const found = await findDocuments(services, options, view, skip);
          const next = found.length > pageSize ? `?view=${view}&skip=${skip + pageSize}` : undefined;
          const entries = found.slice(0, pageSize).map(async (document) => ({
            document: {
              ...document,
              data: { ...document.data, ...(await options.loadExtraValues?.(services, document)) },
            },
            remarks: (await options.loadRemarks?.(services, document)) ?? [],
          }));
          return context.render(
            <DecisionList options={options} view={view} entries={await Promise.all(entries)} next={next} />,
          );
        })
        .post('/', async (context) => {
          const { path, choice, written: input = '', view } = (await context.req.parseBody()) as Record<string, string>;
          const document = await findDocument(services, options, path ?? '');
          const chosen = choices.find(({ name }) => name === choice);
          const listUrl = `/console/${name}?view=${Number(view) || 0}`;
          // Another administrator may have decided since the list was loaded.
          if (!document || !chosen?.isAvailable(document.data)) return context.redirect(listUrl);
          if (chosen.inputLabel && !input.trim()) return context.redirect(listUrl);
          const isDone = (await chosen.decide(services, document, input.trim())) !== false;
          return context.redirect(isDone ? `${listUrl}&done` : listUrl);
        }),
  };
}

type Row = { collection: Path; id: string; data: JsonMap };
const toFound = ({ collection, id, data }: Row) => ({ id, path: `${collection}/${id}`, data: decodeMap(data) });

async function findDocuments(
  { sql }: Services,
  { collection, order, views }: DecisionSectionOptions,
  view: number,
  skip: number,
): Promise<FoundDocument[]> {
  const { equals = {}, notTrue, where = 'true' } = views[view] ?? {};
  const condition = notTrue ? `data->'${notTrue}' IS DISTINCT FROM 'true' AND ${where}` : where;
  const rows = await sql.query<Row>(
    `SELECT collection, id, data FROM documents WHERE collection LIKE $1 AND data @> $2::jsonb AND (${condition})
     ORDER BY data #> $3 ${order.descending ? 'DESC NULLS LAST' : ''}, id LIMIT $4 OFFSET $5`,
    [
      collection.replaceAll('_', '\\_').replace('*', '%'),
      JSON.stringify(encodeMap(equals)),
      order.key.split('.'),
      pageSize + 1,
      skip,
    ],
  );
  return rows.map(toFound);
}

async function findDocument({ documents }: Services, { collection }: DecisionSectionOptions, path: Path) {
  const segments = path.split('/');
  const pattern = [...collection.split('/'), '*'];
  const isListed =
    segments.length === pattern.length && pattern.every((expected, n) => expected === '*' || expected === segments[n]);
  const data = isListed ? await documents.read(path) : undefined;
  return data && { id: segments.at(-1) ?? '', path, data };
}

/** Translates a value if there is a translation, and shortens item numbers: "RO001001" becomes "1001". */
function displayValue(value: Stored | undefined, valueNames: Record<string, Text> | undefined, language: Language) {
  const named = valueNames?.[`${value}`] ?? value;
  if (isStoredMap(named)) return named[language];
  return typeof named === 'string' ? withoutNumberPrefix(named) : named;
}

type Entry = { document: FoundDocument; remarks: Remark[] };
type DecisionListProps = { options: DecisionSectionOptions; view: number; entries: Entry[]; next: string | undefined };

function DecisionList({ options, view, entries, next }: DecisionListProps) {
  const t = useTexts();
  return (
    <>
      <h1>{t(options.title.ar, options.title.en)}</h1>
      {options.hint && <p className="hint">{t(options.hint.ar, options.hint.en)}</p>}
      <nav className="views">
        {options.views.map(({ title }, n) => (
          <a key={title.en} href={`?view=${n}`} aria-current={n === view ? 'page' : undefined}>
            {t(title.ar, title.en)}
          </a>
        ))}
      </nav>
      <div id={options.name} data-refresh>
        {entries.length === 0 && <EmptyState>{t('لا شيء هنا الآن.', 'Nothing here right now.')}</EmptyState>}
        <ul className="cards">
          {entries.map((entry) => (
            <li key={entry.document.path}>
              <DecisionItem options={options} view={view} entry={entry} />
            </li>
          ))}
        </ul>
      </div>
      <NextPageLink href={next} />
    </>
  );
}

type DecisionItemProps = { options: DecisionSectionOptions; view: number; entry: Entry };

function DecisionItem({ options, view, entry: { document, remarks } }: DecisionItemProps) {
  const t = useTexts();
  const { path, data } = document;
  const yesOrNo = (truth: boolean) => (truth ? t('نعم', 'Yes') : t('لا', 'No'));
  const previewData = options.getPreviewData?.(data) ?? data;
  const picture = options.pictureField === undefined ? pictureOf(previewData) : toSafeUrl(data[options.pictureField]);
  return (
    <>
      <DocumentLink document={document} previewData={previewData} picture={picture}>
        <p className="facts">
          {options.fields.map(({ key, label, valueNames }) => {
            const value = displayValue(data[key], valueNames, t('ar', 'en'));
            if (value === undefined || value === null || value === '') return null;
            return (
              <span key={key}>
                <small>{t(label.ar, label.en)}</small>{' '}
                {typeof value === 'boolean' ? yesOrNo(value) : <Value name={key} value={value} />}
              </span>
            );
          })}
        </p>
        {remarks.length > 0 && (
          <ul className="remarks">
            {remarks.map(({ author, text, time }, n) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: rendered only once
              <li key={n}>
                {author && <small>{t(author.ar, author.en)} </small>}
                <bdi>{t(text.ar, text.en).slice(0, maxRemarkLength)}</bdi>
                {time && <FormattedTime time={time.toDate()} />}
              </li>
            ))}
          </ul>
        )}
      </DocumentLink>
      <div className="choices">
        {options.choices
          .filter(({ isAvailable }) => isAvailable(data))
          .map(({ name, label, isDestructive, inputLabel }) => (
            <form key={name} method="post" action={`/console/${options.name}`}>
              <input type="hidden" name="path" value={path} />
              <input type="hidden" name="view" value={view} />
              {inputLabel && (
                <textarea name="written" rows={3} required aria-label={t(inputLabel.ar, inputLabel.en)} dir="auto" />
              )}
              <button type="submit" name="choice" value={name} className={isDestructive ? 'danger' : undefined}>
                {t(label.ar, label.en)}
              </button>
            </form>
          ))}
      </div>
    </>
  );
}
