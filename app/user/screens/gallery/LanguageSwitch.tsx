import { observer } from 'mobx-react-lite';
import { isArabic, language } from '#core/localization/language.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';

export const LanguageSwitch = observer(function LanguageSwitch() {
  return (
    <ButtonFrame onClick={() => language.change(isArabic() ? 'en_US' : 'ar_SA')}>
      {isArabic() ? 'English' : 'العربية'}
    </ButtonFrame>
  );
});
