import { Controller } from 'react-hook-form';
import { StyleSheet, View } from 'react-native';
import { KsFormTextInput } from '@/components/inputs/KsFormTextInput';
import { KsButton } from '@/components/KsButton';
import { KsSegmentedButtons } from '@/components/KsSegmentedButtons';
import { showAlert } from '@/platform/alert';
import { PasswordField } from '@/profile/PasswordField';
import { useAppConfig } from '@/session/appConfig';
import { useCognito } from '@/session/cognito';
import { text } from '@/session/texts';
import { space } from '@/theme/space';
import { BrokerLogo } from './BrokerLogo';
import { SignInColumn } from './SignInColumn';
import { useLogin } from './useLogin';

const CODE_CHANNELS = [
  { value: 'MAIL', label: 'Email', icon: 'email' },
  { value: 'MFA', label: 'Aplicație', icon: 'application-settings' },
] as const;

export function LoginForm() {
  const { signInState, setSignInState, resetToLoginState } = useCognito();
  const { onChangeAppConfig } = useAppConfig();
  const { control, onSubmit, isPasswordRemembered } = useLogin();

  const forgetBrokerage = () => {
    // Cancels a pending sign-in, because it was started for the previous brokerage.
    resetToLoginState();
    onChangeAppConfig();
  };
  const scanAgain = () =>
    showAlert('Actiune ireversibila', 'Esti sigur ca vrei sa scanezi din nou codul QR?', [
      { text: 'Da', onPress: forgetBrokerage },
      { text: 'Nu', style: 'destructive' },
    ]);

  const resetPassword = () => {
    resetToLoginState();
    setSignInState({ current: 'PASSWORD_RESET' });
  };

  return (
    <SignInColumn onSubmit={onSubmit}>
      <BrokerLogo />
      <KsFormTextInput
        control={control}
        name="email"
        label="Email"
        icon="email"
        keyboardType="email-address"
        textContentType="username"
      />
      <PasswordField
        control={control}
        name="password"
        label="Password"
        placeholder={isPasswordRemembered ? '••••••••' : 'Password'}
        textContentType="password"
      />
      <Controller
        control={control}
        name="authType"
        render={({ field }) => (
          <KsSegmentedButtons
            label="Autentificare prin:"
            buttons={CODE_CHANNELS}
            value={field.value}
            onValueChange={field.onChange}
          />
        )}
      />
      <KsButton icon="login" loading={signInState.loading} onPress={onSubmit}>
        {text('login:authButton')}
      </KsButton>
      <View style={styles.links}>
        <KsButton mode="text" icon="qrcode" color="red" onPress={scanAgain}>
          Scanează codul QR din nou
        </KsButton>
        <KsButton mode="text" icon="lock" onPress={resetPassword}>
          Am uitat parola
        </KsButton>
      </View>
    </SignInColumn>
  );
}

const styles = StyleSheet.create({ links: { alignItems: 'center', gap: space.section } });
