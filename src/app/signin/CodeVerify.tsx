import { KsButton } from '@/components/KsButton';
import { useCognito } from '@/session/cognito';
import { useNotification } from '@/session/notifications';
import { text } from '@/session/texts';
import { PinCode } from '../pin/PinCode';
import { useBack } from '../useBack';
import { MAIL_CODE_ERRORS, signInErrorText } from './signInErrors';

const OPTIONS = { allowReset: false, maxAttempt: 3 };
const TEXTS = { enter: { title: text('login:codeVerifyTitle'), subTitle: text('login:codeVerifyDescription') } };

/** `onSubmit` sends the code that the user received by email. It resolves to `true` if the code was right. */
function useCodeVerify() {
  const { sendMailChallengeAnswer } = useCognito();
  const { showKsNotification, cleanKsNotifications } = useNotification();

  const onSubmit = (code: string) =>
    new Promise<boolean>((resolve) => {
      const refuse = (description: string) => {
        showKsNotification({ title: 'Eroare', description, type: 'error' });
        resolve(false);
      };
      cleanKsNotifications();
      void sendMailChallengeAnswer(code, {
        onSuccess: () => resolve(true),
        customChallenge: () => refuse(`Codul [${code}] este incorect.`),
        onFailure: (error) => refuse(signInErrorText(error, MAIL_CODE_ERRORS)),
      });
    });

  return { onSubmit };
}

export function CodeVerify() {
  const { signInState, resetToLoginState } = useCognito();
  useBack(resetToLoginState);
  const { onSubmit } = useCodeVerify();
  return (
    <PinCode
      mode="enter"
      options={OPTIONS}
      textOptions={TEXTS}
      loading={signInState.loading}
      checkPin={onSubmit}
      withClipboardPaste
      extraActons={
        <KsButton mode="text" color="red" onPress={resetToLoginState}>
          Înapoi
        </KsButton>
      }
    />
  );
}
