// Files that users have uploaded, the newest first.

import { faImages } from '@fortawesome/free-solid-svg-icons/faImages';
import { Hono } from 'hono';
import type { ListedFile } from '../../Services.ts';
import { useTexts } from '../../serverPages/language.ts';
import { DeleteButton, EmptyState, FormattedTime, NextPageLink } from '../components.tsx';
import type { Section } from '../Section.ts';

const pageSize = 60;

export const files: Section = {
  name: 'files',
  title: { ar: 'الملفات', en: 'Files' },
  icon: faImages,
  createPages: ({ files }) =>
    new Hono()
      .get('/', async (context) => {
        const folder = context.req.query('folder') ?? '';
        const skip = Number(context.req.query('skip')) || 0;
        const found = await files.list({ folder, skip, limit: pageSize + 1 });
        const next = `?${new URLSearchParams({ folder, skip: String(skip + pageSize) })}`;
        return context.render(
          <FileList
            folder={folder}
            files={found.slice(0, pageSize)}
            next={found.length > pageSize ? next : undefined}
          />,
        );
      })
      .post('/delete', async (context) => {
        const { path } = await context.req.parseBody();
        if (typeof path === 'string') await files.remove(path);
        return context.redirect('/console/files?done');
      }),
};

function FileList({ folder, files, next }: { folder: string; files: ListedFile[]; next: string | undefined }) {
  const t = useTexts();
  return (
    <>
      <h1>{t('الملفات', 'Files')}</h1>
      <form className="search">
        <input
          name="folder"
          type="search"
          dir="ltr"
          defaultValue={folder}
          placeholder="users/…"
          aria-label={t('المجلد', 'Folder')}
        />
        <button type="submit">{t('عرض', 'Show')}</button>
      </form>
      {files.length === 0 && <EmptyState>{t('لا توجد ملفات.', 'No files.')}</EmptyState>}
      <ul className="gallery">
        {files.map(({ path, address, type, size, stored }) => (
          <li key={path}>
            <a className="thumbnail" href={address} target="_blank" rel="noreferrer">
              {type.startsWith('image/') ? <img src={address} alt="" loading="lazy" /> : <span>{type}</span>}
            </a>
            <code>{path}</code>
            <small>
              <bdi>{size < 1e6 ? `${Math.ceil(size / 1e3)} kB` : `${(size / 1e6).toFixed(1)} MB`}</bdi>
              <FormattedTime time={stored} />
            </small>
            <DeleteButton action="/console/files/delete">
              <input type="hidden" name="path" value={path} />
            </DeleteButton>
          </li>
        ))}
      </ul>
      <NextPageLink href={next} />
    </>
  );
}
