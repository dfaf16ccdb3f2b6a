// A console section for decisions: a list of documents, each with the choices that apply to it.

import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { Hono } from 'hono';
import { bareNumber } from '#wire/bareNumber.ts';
import type { JsonMap } from '#wire/documentMessages.ts';
import type { FoundDocument, Ordering, Path } from '#wire/documents.ts';
import { decodeMap, encodeMap } from '#wire/encoding.ts';
import { isStoredMap, type Stored, type StoredMap, type Timestamp } from '#wire/values.ts';
import type { Services } from '../Services.ts';
import { type Language, type Text, useTexts } from '../serverPages/language.ts';
import { Empty, Moment, NextPage } from './parts.tsx';
import type { Section } from './Section.ts';
import { DocumentLink } from './sections/documents/DocumentLink.tsx';
import { addressIn, pictureOf } from './sections/documents/looks.ts';
import { Value } from './sections/documents/Value.tsx';

export type Choice = {
  name: string;
  label: Text;
  /** Shown in red. */
  isHarsh?: boolean;
  /** Label of a text field that must be filled in for this choice, such as an answer. */
  asksFor?: Text;
  fits(document: StoredMap): boolean;
  /** Returns false if nothing was changed. */
  // biome-ignore lint/suspicious/noConfusingVoidType: most choices always work and return nothing
  decide(services: Services, about: FoundDocument, written: string): Promise<boolean | void>;
};

/** A comment on a document, such as a report by a user. */
export type Remark = { by?: Text; text: Text; at: Timestamp | undefined };

type Decisions = {
  name: string;
  title: Text;
  /** Explanation shown above the list. */
  hint?: Text;
  icon: IconDefinition;
  /** Such as "campaigns". "*" stands for the id of any user: "users/*\/bank_transfer". */
  collection: Path;
  order: Ordering;
  /** The filters of the list. The first one is the default. */
  views: {
    title: Text;
    /** Field values that the documents must have. */
    holds?: StoredMap;
    /** A field that must not be true. */
    isNot?: string;
    /** An additional condition in SQL. */
    where?: string;
  }[];
  /**
   * The part of a document that provides its title and picture in the list, such as a chat member. By default all of
   * it.
   */
  face?(document: StoredMap): StoredMap | undefined;
  /** The field with the picture to show. By default the first picture in the document. */
  picture?: string;
  /** `names` are the names of stored values. A value without a name is shown as it is stored. */
  facts: { key: string; label: Text; names?: Record<string, Text> }[];
  /** Additional values for `facts`, read from other documents. */
  adds?(services: Services, about: FoundDocument): Promise<StoredMap>;
  remarks?(services: Services, about: FoundDocument): Promise<Remark[]>;
  choices: Choice[];
};

const pageSize = 30;
const longestRemark = 500;

export function decisions(list: Decisions): Section {
  const { name, title, icon, views, choices } = list;
  return {
    name,
    title,
    icon,
    pages: (services) =>
      new Hono()
        .get('/', async (context) => {
          const view = views[Number(context.req.query('view'))] ? Number(context.req.query('view')) : 0;
          const skip = Number(context.req.query('skip')) || 0;
          const found = await find(services, list, view, skip);
          const next = found.length > pageSize ? `?view=${view}&skip=${skip + pageSize}` : undefined;
          const entries = found.slice(0, pageSize).map(async (document) => ({
            document: { ...document, data: { ...document.data, ...(await list.adds?.(services, document)) } },
            remarks: (await list.remarks?.(services, document)) ?? [],
          }));
          return context.render(<List of={list} view={view} entries={await Promise.all(entries)} next={next} />);
        })
        .post('/', async (context) => {
          const { path, choice, written = '', view } = (await context.req.parseBody()) as Record<string, string>;
          const about = await findOne(services, list, path ?? '');
          const chosen = choices.find(({ name }) => name === choice);
          const back = `/console/${name}?view=${Number(view) || 0}`;
          // Another administrator may have decided since the list was loaded.
          if (!about || !chosen?.fits(about.data)) return context.redirect(back);
          if (chosen.asksFor && !written.trim()) return context.redirect(back);
          const isDone = (await chosen.decide(services, about, written.trim())) !== false;
          return context.redirect(isDone ? `${back}&done` : back);
        }),
  };
}

type Row = { collection: Path; id: string; data: JsonMap };
const toFound = ({ collection, id, data }: Row) => ({ id, path: `${collection}/${id}`, data: decodeMap(data) });

async function find(
  { sql }: Services,
  { collection, order, views }: Decisions,
  view: number,
  skip: number,
): Promise<FoundDocument[]> {
  const { holds = {}, isNot, where = 'true' } = views[view] ?? {};
  const condition = isNot ? `data->'${isNot}' IS DISTINCT FROM 'true' AND ${where}` : where;
  const rows = await sql.query<Row>(
    `SELECT collection, id, data FROM documents WHERE collection LIKE $1 AND data @> $2::jsonb AND (${condition})
     ORDER BY data #> $3 ${order.descending ? 'DESC NULLS LAST' : ''}, id LIMIT $4 OFFSET $5`,
    [
      collection.replaceAll('_', '\\_').replace('*', '%'),
      JSON.stringify(encodeMap(holds)),
      order.key.split('.'),
      pageSize + 1,
      skip,
    ],
  );
  return rows.map(toFound);
}

async function findOne({ documents }: Services, { collection }: Decisions, path: Path) {
  const pieces = path.split('/');
  const wanted = [...collection.split('/'), '*'];
  const isListed = pieces.length === wanted.length && wanted.every((piece, n) => piece === '*' || piece === pieces[n]);
  const data = isListed ? await documents.read(path) : undefined;
  return data && { id: pieces.at(-1) ?? '', path, data };
}

/** Translates values that have a name in both languages, and removes the prefixes of item numbers. */
function displayValue(value: Stored | undefined, names: Record<string, Text> | undefined, language: Language) {
  const named = names?.[`${value}`] ?? value;
  if (isStoredMap(named)) return named[language];
  return typeof named === 'string' ? bareNumber(named) : named;
}

type Entry = { document: FoundDocument; remarks: Remark[] };
type ListProps = { of: Decisions; view: number; entries: Entry[]; next: string | undefined };

function List({ of: list, view, entries, next }: ListProps) {
  const t = useTexts();
  return (
    <>
      <h1>{t(list.title.ar, list.title.en)}</h1>
      {list.hint && <p className="hint">{t(list.hint.ar, list.hint.en)}</p>}
      <nav className="views">
        {list.views.map(({ title }, n) => (
          <a key={title.en} href={`?view=${n}`} aria-current={n === view ? 'page' : undefined}>
            {t(title.ar, title.en)}
          </a>
        ))}
      </nav>
      <div id={list.name} data-refresh>
        {entries.length === 0 && <Empty>{t('لا شيء هنا الآن.', 'Nothing here right now.')}</Empty>}
        <ul className="cards">
          {entries.map((entry) => (
            <li key={entry.document.path}>
              <Item of={entry} list={list} view={view} />
            </li>
          ))}
        </ul>
      </div>
      <NextPage href={next} />
    </>
  );
}

function Item({ of: { document, remarks }, list, view }: { of: Entry; list: Decisions; view: number }) {
  const t = useTexts();
  const { path, data } = document;
  const yesOrNo = (truth: boolean) => (truth ? t('نعم', 'Yes') : t('لا', 'No'));
  const face = list.face?.(data) ?? data;
  const picture = list.picture === undefined ? pictureOf(face) : addressIn(data[list.picture]);
  return (
    <>
      <DocumentLink of={document} face={face} picture={picture}>
        <p className="facts">
          {list.facts.map(({ key, label, names }) => {
            const value = displayValue(data[key], names, t('ar', 'en'));
            if (value === undefined || value === null || value === '') return null;
            return (
              <span key={key}>
                <small>{t(label.ar, label.en)}</small>{' '}
                {typeof value === 'boolean' ? yesOrNo(value) : <Value name={key} of={value} />}
              </span>
            );
          })}
        </p>
        {remarks.length > 0 && (
          <ul className="remarks">
            {remarks.map(({ by, text, at }, n) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: rendered only once
              <li key={n}>
                {by && <small>{t(by.ar, by.en)} </small>}
                <bdi>{t(text.ar, text.en).slice(0, longestRemark)}</bdi>
                {at && <Moment at={at.toDate()} />}
              </li>
            ))}
          </ul>
        )}
      </DocumentLink>
      <div className="choices">
        {list.choices
          .filter(({ fits }) => fits(data))
          .map(({ name, label, isHarsh, asksFor }) => (
            <form key={name} method="post" action={`/console/${list.name}`}>
              <input type="hidden" name="path" value={path} />
              <input type="hidden" name="view" value={view} />
              {asksFor && (
                <textarea name="written" rows={3} required aria-label={t(asksFor.ar, asksFor.en)} dir="auto" />
              )}
              <button type="submit" name="choice" value={name} className={isHarsh ? 'danger' : undefined}>
                {t(label.ar, label.en)}
              </button>
            </form>
          ))}
      </div>
    </>
  );
}
