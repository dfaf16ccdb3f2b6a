import { observer } from 'mobx-react-lite';
import { pageAddress } from '#platform/windows.ts';
import { isArabic } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import { PdfsRepo } from '../../repositories/PdfsRepo.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import emptyList from '../../theme/art/states/empty-list.svg';
import { AsyncData } from '../../widgets/AsyncData.ts';
import { AsyncView } from '../../widgets/AsyncView.tsx';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { EmptyListText } from '../../widgets/lists/EmptyListText.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { PageFrame } from './PageFrame.tsx';

type PageKey = 'privacy_policy' | 'terms_conditions' | 'services_directory' | 'common_questions';

/** A legal or help page in the current language. */
export const WebviewScreen = observer(function WebviewScreen({ pageKey }: { pageKey: PageKey }) {
  const pdf = useStateObject(() => new AsyncData(() => PdfsRepo.instance.getPdf(pageKey)));
  const { url, urlEn } = pdf.value ?? {};
  const address = pageAddress((isArabic() ? url : urlEn) ?? '');
  return (
    <BaseScaffold
      title={tr(pageKey)}
      // Some sites cannot be embedded, and the app cannot detect this. So always offer to open the page in a new
      // window.
      action={
        address && (
          <ButtonFrame
            aria-label={tr('open_in_new_window')}
            onClick={() => DynamicLinkService.instance.launchURL(address)}
          >
            <Icon name="arrow-up-right-from-square" size={18} />
          </ButtonFrame>
        )
      }
    >
      <AsyncView data={pdf}>
        {() =>
          address ? (
            <PageFrame key={address} title={tr(pageKey)} url={address} isPicture={pageKey === 'services_directory'} />
          ) : (
            <EmptyListText picture={emptyList}>{tr('no_data_yet')}</EmptyListText>
          )
        }
      </AsyncView>
    </BaseScaffold>
  );
});
