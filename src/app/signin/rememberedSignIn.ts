import { credentials } from '@/platform/credentials';
import { store } from '@/platform/store';

const KEY = 'login';

/** The last sign-in on this device. The email is in `store`, the password only in the phone's secure storage. */
export const rememberedSignIn = {
  email(): string {
    try {
      const { email } = JSON.parse(store.get(KEY) ?? '{}');
      return typeof email === 'string' ? email : '';
    } catch {
      return '';
    }
  },
  password: credentials.read,
  write(email: string, password: string): void {
    store.set(KEY, JSON.stringify({ email }));
    void credentials.remember(password);
  },
  forget(): void {
    store.remove(KEY);
    void credentials.forget();
  },
};
