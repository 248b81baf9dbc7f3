import { KsButton } from '@/components/KsButton';
import { showAlert } from '@/platform/alert';
import { useCognito } from '@/session/cognito';
import { useNotification } from '@/session/notifications';
import { PinCode } from '../pin/PinCode';
import { useBack } from '../useBack';
import { signInErrorText, TOTP_ERRORS } from './signInErrors';

const OPTIONS = { allowReset: false, pinLength: 6, maxAttempt: 10 };
const TEXTS = {
  enter: {
    title: 'Cod Autentificator',
    subTitle:
      'Introduceți codul temporar din Autentificatorul dumneavoastră. (Google Authenticator, Microsoft Authenticator, Authy, etc.)',
  },
};

const explainLostAuthenticator = () =>
  showAlert(
    'Atenție',
    'Dacă nu mai aveți acces la aplicația care generează codul temporar, mergeți pe aplcația web, pagina de autentificare și alegeți "Autentificare prin email". Ulterior, din "Profilul Meu", secțiunea: "Securitate cont" puteți să schimbați aplicația de autentificare.',
    [{ text: 'Ok' }],
  );

export function TotpChallengeForm() {
  const { signInState, sendTotpChallengeAnswer, resetToLoginState } = useCognito();
  useBack(resetToLoginState);
  const { showKsNotification, cleanKsNotifications } = useNotification();

  const check = (code: string) =>
    new Promise<boolean>((resolve) => {
      cleanKsNotifications();
      void sendTotpChallengeAnswer(code, {
        onSuccess: () => resolve(true),
        onFailure: (error) => {
          showKsNotification({ title: 'Eroare', description: signInErrorText(error, TOTP_ERRORS), type: 'error' });
          resolve(false);
        },
      });
    });

  return (
    <PinCode
      mode="enter"
      options={OPTIONS}
      textOptions={TEXTS}
      checkPin={check}
      withClipboardPaste
      extraActons={
        <>
          <KsButton mode="text" disabled={signInState.loading} onPress={explainLostAuthenticator}>
            Nu mai am acces la autentificator
          </KsButton>
          <KsButton mode="text" color="red" loading={signInState.loading} onPress={resetToLoginState}>
            Înapoi
          </KsButton>
        </>
      }
    />
  );
}
