import { authenticateAsync, hasHardwareAsync, isEnrolledAsync } from 'expo-local-authentication';

/** Face or fingerprint. A browser has neither: it answers "no hardware". */
export const biometrics = {
  hasHardware: hasHardwareAsync,
  isEnrolled: isEnrolledAsync,
  /** Shows the system's own question; true when it knew the user. */
  recognizeUser: async () => (await authenticateAsync()).success,
};
