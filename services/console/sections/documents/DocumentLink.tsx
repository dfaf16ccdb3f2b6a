import type { ReactNode } from 'react';
import type { FoundDocument } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import { useTexts } from '../../../drawnPages/language.ts';
import { linkTo, titleOf } from './looks.ts';

type DocumentLinkProps = {
  of: FoundDocument;
  /** What gives it its title, when that is only a part of it. */
  face?: StoredMap;
  picture: string | undefined;
  children: ReactNode;
};

/** A document in a list, with what is told of it there. */
export function DocumentLink({ of: { id, path, data }, face = data, picture, children }: DocumentLinkProps) {
  const t = useTexts();
  return (
    <a className="document" href={linkTo(path)}>
      <img src={picture ?? '/services/pages/art/states/campaign-small.svg'} alt="" loading="lazy" />
      <div className="about">
        <strong className="title">
          <bdi>{titleOf(face, t('ar', 'en')) ?? id}</bdi>
        </strong>
        {children}
      </div>
    </a>
  );
}
