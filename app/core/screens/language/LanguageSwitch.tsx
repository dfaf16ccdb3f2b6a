import { observer } from 'mobx-react-lite';
import { isArabic, language, languageNames } from '../../localization/language.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';

/** Button that switches the app to the other language. It shows the native name of that language. */
export const LanguageSwitch = observer(function LanguageSwitch({ className }: { className?: string | undefined }) {
  const other = isArabic() ? 'en_US' : 'ar_SA';

  async function change() {
    try {
      await language.change(other);
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  return (
    <ButtonFrame className={className} onClick={change}>
      {languageNames[other]}
    </ButtonFrame>
  );
});
