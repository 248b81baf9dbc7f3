import { createContext, type PropsWithChildren, useContext, useEffect, useEffectEvent, useRef, useState } from 'react';
import { answerFor, PoolUnreachable } from '@/api/authority';
import { type Connection, connect, disconnect } from '@/api/client';
import { sendRequestErrorToFirebase } from '@/api/errors';
import { networkLog } from '@/api/networkLog';
import { showAlert } from '@/platform/alert';
import { randomBytes } from '@/platform/random';
import { settings } from '@/platform/settings';
import { store, tokenStore } from '@/platform/store';
import { useSetState } from '@/theme/state';
import { useAppConfig } from './appConfig';
import { backendSession } from './backendSession';
import { cache } from './cache';
import { pin } from './pin';
import { type Challenge, createPoolClient, PoolError, type Step, type Tokens } from './pool/client';

export type SignInStateName =
  | 'FETCHING_SESSION'
  | 'SIGN_IN'
  | 'MAIL_CHALLENGE'
  | 'TOTP_CHALLENGE'
  | 'NEW_PASSWORD'
  | 'PASSWORD_RESET'
  | 'CONFIRM_PASSWORD';
/** `unreachable`: a stored sign-in waits for a user pool that doesn't answer. */
export type LogInState = { loading: boolean; loggedIn: boolean; unreachable?: boolean };
export type SignInState = { current: SignInStateName; loading: boolean; potentialUser?: Challenge };
export type CustomUserSettings = { canViewENV: boolean; canViewMobileQR: boolean; updatedAtAttr?: number };
export type SignInError = { code?: string; message: string };
export type SignInCallbacks = {
  onSuccess?: () => void;
  onFailure?: (error: SignInError) => void;
  customChallenge?: () => void;
};
export type SignOut = {
  notification?: 'auto' | 'platform' | 'token';
  withInvalidation?: boolean;
  cb?: () => void;
  redirectToState?: SignInStateName;
};

const NO_SETTINGS: CustomUserSettings = { canViewENV: false, canViewMobileQR: false };
const SIGNED_OUT = { loading: false, loggedIn: false, unreachable: false };
const AT_SIGN_IN = { current: 'SIGN_IN', loading: false, potentialUser: undefined } as const;
const CHALLENGE_STATES = { mailCode: 'MAIL_CHALLENGE', totp: 'TOTP_CHALLENGE', newPassword: 'NEW_PASSWORD' } as const;
const GOODBYES: Record<string, [title: string, text: string]> = {
  auto: [
    'Sesiunea a expirat!',
    'Sesiunea expiră dacă vă autentificați pe alt dispozitiv sau dacă sunteti inactiv o perioadă îndelungată de timp.',
  ],
  platform: ['Platformă incorectă', 'Contul dumneavoastră nu a fost configurat'],
};
const NO_AUTHENTICATOR =
  'Nu aveți un autentificator setat pe acest cont. Vă rugăm să vă autentificați folosind metoda "email" din pagina anterioara. Dacă doriți să folosiți această metodă de autentificare, vă rugam să intrați pe aplicația web și să configurați autentificatorul!';

const toError = (error: unknown): SignInError =>
  error instanceof PoolError ? error : { message: error instanceof Error ? error.message : JSON.stringify(error) };

/** The pool itself is in trouble: that says nothing about the user. */
const isUnreachable = (error: unknown) =>
  error instanceof PoolError && /^(NetworkError|Http5|InternalError|TooManyRequests|LimitExceeded)/.test(error.code);

type Pool = ReturnType<typeof createPoolClient>;
type Settings = { userPoolId: string; clientId: string; backendUrl: string };

const newPool = ({ userPoolId, clientId }: Settings): Pool =>
  createPoolClient({
    poolId: userPoolId,
    clientId,
    store: tokenStore,
    random: randomBytes,
    endpoint: settings.poolEndpoint,
  });

/** Signs the user in and out, at the brokerage's user pool and at its backend. */
function useSignIn({ userPoolId, clientId, backendUrl }: Settings) {
  const { appConfig } = useAppConfig();
  const [pool] = useState(() => newPool({ userPoolId, clientId, backendUrl }));
  const [logInState, setLogInState] = useSetState<LogInState>({ loading: true, loggedIn: false });
  const [signInState, setSignInState] = useSetState<SignInState>({ current: 'FETCHING_SESSION', loading: false });
  const [customUserSettings, setCustomUserSettings] = useState(NO_SETTINGS);
  /** Whether the user's attributes, and with them his PIN, are known. */
  const [attributes, setAttributes] = useState<'loading' | 'ready' | 'failed'>('loading');
  /** The last token that the backend took. A refused renewal leaves none in the pool client. */
  const lastToken = useRef<string>(undefined);
  /** Whom the sign-in under way is for. */
  const email = useRef('');

  async function readAttributes(): Promise<void> {
    const asked = pool.current()?.userId;
    const isGone = () => pool.current()?.userId !== asked;
    setAttributes('loading');
    try {
      const read = await pool.attributes();
      if (isGone()) return;
      const digits = read['custom:mobile_pin'];
      if (digits) await pin.set(digits);
      if (!digits || isGone()) pin.remove();
      if (isGone()) return;
      setCustomUserSettings({
        canViewENV: read['custom:view_env_params'] === '1',
        canViewMobileQR: read['custom:view_mobile_qr'] === '1',
        updatedAtAttr: read['custom:password_updated_at'] ? Number(read['custom:password_updated_at']) : undefined,
      });
      setAttributes('ready');
    } catch {
      if (!isGone()) setAttributes('failed');
    }
  }

  function open({ access }: Tokens): void {
    const connection: Connection = { address: backendUrl, token: access, sessionId: backendSession.getSessionId() };
    lastToken.current = access;
    connect(connection);
    answerFor({
      async renew(refused) {
        try {
          const renewed = await pool.refresh(refused);
          lastToken.current = renewed.access;
          return renewed.access;
        } catch (error) {
          throw isUnreachable(error) ? new PoolUnreachable() : error;
        }
      },
      lose: (reason) => signOutCognito({ notification: reason, withInvalidation: reason === 'token' }),
      report: (error) => sendRequestErrorToFirebase(error, appConfig),
    });
    setLogInState({ loading: false, loggedIn: true, unreachable: false });
    readAttributes();
  }

  /** Takes up the sign-in that the device keeps, if there is one. */
  async function restore(): Promise<void> {
    if (!pool.current()) {
      setLogInState(SIGNED_OUT);
      setSignInState(AT_SIGN_IN);
      return;
    }
    setLogInState({ loading: true, loggedIn: false, unreachable: false });
    try {
      open(await pool.session());
    } catch (error) {
      if (isUnreachable(error)) {
        setLogInState({ loading: false, unreachable: true });
        return;
      }
      pool.signOut();
      setLogInState(SIGNED_OUT);
      setSignInState(AT_SIGN_IN);
    }
  }

  const fail = (error: unknown, { onFailure }: SignInCallbacks, state: Partial<SignInState> = AT_SIGN_IN) => {
    setSignInState(state);
    onFailure?.(toError(error));
  };

  async function enter(tokens: Tokens, callbacks: SignInCallbacks): Promise<void> {
    forgetFormerUser(email.current);
    try {
      await backendSession.createSession({ sessionType: 'MOBILE', backendUrl, cognitoToken: tokens.access });
    } catch {
      pool.signOut();
      fail(new Error('Nu a reușit generarea de sesiune.'), callbacks);
      return;
    }
    // The PIN kept here may be another user's: this one's comes with his attributes.
    pin.remove();
    setCustomUserSettings(NO_SETTINGS);
    setSignInState({ loading: false, potentialUser: undefined });
    open(tokens);
    callbacks.onSuccess?.();
  }

  async function take(step: Step, callbacks: SignInCallbacks): Promise<void> {
    if (step.kind === 'signedIn') return enter(step.tokens, callbacks);
    setSignInState({ current: CHALLENGE_STATES[step.kind], loading: false, potentialUser: step });
    if (step.kind === 'mailCode') callbacks.customChallenge?.();
  }

  async function signIn(
    username: string,
    password: string,
    authType: 'MAIL' | 'MFA',
    callbacks: SignInCallbacks,
    repeated = false,
  ): Promise<void> {
    setSignInState({ loading: true });
    pool.signOut();
    email.current = username.trim();
    try {
      await take(await pool.signIn(email.current, password, { AuthType: authType }), callbacks);
    } catch (error) {
      if (!repeated && toError(error).message.includes('MISSING_MFA')) {
        showAlert('Indisponibil!', NO_AUTHENTICATOR, [{ text: 'Ok' }]);
        return signIn(username, password, 'MAIL', callbacks, true);
      }
      fail(error, callbacks, { loading: false, potentialUser: undefined });
    }
  }

  /** Answers what the pool asked. `stays` names the refusals after which the same question stands. */
  async function answer(text: string, callbacks: SignInCallbacks, stays: string[] = []): Promise<void> {
    const challenge = signInState.potentialUser;
    if (!challenge) return;
    setSignInState({ loading: true });
    try {
      await take(await pool.answer(challenge, text), callbacks);
    } catch (error) {
      const { code = '' } = toError(error);
      fail(error, callbacks, stays.includes(code) ? { loading: false } : AT_SIGN_IN);
    }
  }

  async function sendNewPassword(password: string, callbacks: SignInCallbacks): Promise<void> {
    const challenge = signInState.potentialUser;
    if (!challenge) return;
    setSignInState({ loading: true });
    try {
      await pool.answer(challenge, password);
      pool.signOut();
      setSignInState(AT_SIGN_IN);
      callbacks.onSuccess?.();
    } catch (error) {
      fail(error, callbacks);
    }
  }

  async function sendPasswordReset(username: string, callbacks: SignInCallbacks): Promise<void> {
    setSignInState({ loading: true });
    try {
      await pool.forgotPassword(username.trim());
      setSignInState(AT_SIGN_IN);
      callbacks.onSuccess?.();
    } catch (error) {
      fail(error, callbacks, { loading: false, potentialUser: undefined });
    }
  }

  async function sendConfirmPassword(
    username: string,
    password: string,
    code: string,
    callbacks: SignInCallbacks,
  ): Promise<void> {
    setSignInState({ current: 'CONFIRM_PASSWORD', loading: true });
    try {
      await pool.confirmPassword(username.trim(), password, code);
      setSignInState(AT_SIGN_IN);
      callbacks.onSuccess?.();
    } catch (error) {
      fail(error, callbacks, { loading: false, potentialUser: undefined });
    }
  }

  /** Leaves at once, also offline: the backend and the pool are told in the background. */
  function signOutCognito({ notification, withInvalidation, cb, redirectToState = 'SIGN_IN' }: SignOut = {}): void {
    const cognitoToken = pool.current()?.access ?? lastToken.current;
    answerFor(undefined);
    disconnect();
    const ended =
      withInvalidation && cognitoToken
        ? backendSession.invalidateSession({ backendUrl, cognitoToken }).catch(() => {})
        : Promise.resolve();
    pool.signOut(ended);
    lastToken.current = undefined;
    setLogInState(SIGNED_OUT);
    setSignInState({ ...AT_SIGN_IN, current: redirectToState });
    cache.clear();
    const goodbye = GOODBYES[notification ?? ''];
    if (goodbye) showAlert(...goodbye);
    cb?.();
  }

  async function updateAttribute({ Name, Value }: { Name: string; Value: string }): Promise<boolean> {
    try {
      await pool.setAttribute(Name, Value);
      return true;
    } catch (error) {
      showAlert(toError(error).message);
      return false;
    }
  }

  async function changePassword(current: string, next: string, done: (error?: SignInError) => void): Promise<void> {
    const error = await pool.changePassword(current, next).then(() => undefined, toError);
    done(error);
  }

  const start = useEffectEvent(restore);
  useEffect(() => {
    start();
    return () => {
      answerFor(undefined);
      disconnect();
    };
  }, []);

  return {
    logInState,
    signInState,
    setSignInState,
    customUserSettings,
    setCustomUserSettings,
    attributes,
    readAttributes,
    restore,
    signIn,
    sendMailChallengeAnswer: (code: string, callbacks: SignInCallbacks) => answer(code, callbacks),
    sendTotpChallengeAnswer: (code: string, callbacks: SignInCallbacks) =>
      answer(code, callbacks, ['ExpiredCodeException', 'CodeMismatchException']),
    sendNewPassword,
    sendPasswordReset,
    sendConfirmPassword,
    signOutCognito,
    resetToLoginState: () => {
      setLogInState(SIGNED_OUT);
      setSignInState(AT_SIGN_IN);
    },
    updateAttribute,
    changePassword,
  };
}

/** What the device kept for somebody else is not offered to this user. */
function forgetFormerUser(email: string): void {
  if (store.get('userEmail')?.toLowerCase() === email.toLowerCase()) return;
  store.clear(['brokerConfig', 'theme', 'login']);
  networkLog.clear();
}

export type Cognito = ReturnType<typeof useSignIn>;

const CognitoContext = createContext<Cognito | undefined>(undefined);

export function CognitoProvider({ children, ...settings }: PropsWithChildren<Settings>) {
  return <CognitoContext value={useSignIn(settings)}>{children}</CognitoContext>;
}

export function useCognito(): Cognito {
  const context = useContext(CognitoContext);
  if (!context) throw new Error('useCognito must be used within a CognitoProvider');
  return context;
}
