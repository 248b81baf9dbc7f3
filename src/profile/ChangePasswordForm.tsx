import { StyleSheet, View } from 'react-native';
import { KsForm } from '@/components/inputs/KsForm';
import { KsButton } from '@/components/KsButton';
import { space } from '@/theme/space';
import { KsPasswordInput } from './KsPasswordInput';
import { useChangePassword } from './useChangePassword';

/** Calls `onSuccess` once the password has changed, or when the user leaves the form to reset a forgotten password. */
export function ChangePasswordForm({ onSuccess }: { onSuccess?: () => void }) {
  const { control, isBusy, submit, reset, forgot } = useChangePassword(onSuccess);
  return (
    <View role="form" style={styles.column}>
      <KsForm onSubmit={submit}>
        <KsPasswordInput
          control={control}
          name="password"
          label="Parola curentă"
          placeholder="Parola Curentă"
          textContentType="password"
          disabled={isBusy}
        />
        <KsPasswordInput
          control={control}
          name="newPassword"
          label="Parola nouă"
          placeholder="Parola nouă"
          textContentType="newPassword"
          disabled={isBusy}
          withStrength
          confirmationProps={{
            control,
            name: 'confirmPassword',
            label: 'Confirmă noua parolă',
            placeholder: 'Confirmă noua parolă',
          }}
        />
        <View style={styles.row}>
          <KsButton loading={isBusy} onPress={submit} style={styles.button}>
            Schimbă parola
          </KsButton>
          <KsButton color="red" disabled={isBusy} onPress={reset} style={styles.button}>
            Resetează
          </KsButton>
        </View>
        <View style={styles.centre}>
          <KsButton mode="text" disabled={isBusy} onPress={forgot}>
            Am uitat parola
          </KsButton>
        </View>
      </KsForm>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.normal },
  row: { flexDirection: 'row', gap: space.normal },
  button: { flex: 1 },
  centre: { alignItems: 'center', marginTop: space.tight },
});
