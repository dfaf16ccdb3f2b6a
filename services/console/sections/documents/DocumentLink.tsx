import type { ReactNode } from 'react';
import type { FoundDocument } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import { useTexts } from '../../../serverPages/language.ts';
import { linkTo, titleOf } from './preview.ts';

type DocumentLinkProps = {
  document: FoundDocument;
  /** Fields from which the title is taken. By default, all fields of the document. */
  previewData?: StoredMap;
  picture: string | undefined;
  children: ReactNode;
};

/** An entry in a list of documents. `children` are the details below its title. */
export function DocumentLink({
  document: { id, path, data },
  previewData = data,
  picture,
  children,
}: DocumentLinkProps) {
  const t = useTexts();
  return (
    <a className="document" href={linkTo(path)}>
      <img src={picture ?? '/services/pages/art/states/campaign-small.svg'} alt="" loading="lazy" />
      <div className="about">
        <strong className="title">
          <bdi>{titleOf(previewData, t('ar', 'en')) ?? id}</bdi>
        </strong>
        {children}
      </div>
    </a>
  );
}
