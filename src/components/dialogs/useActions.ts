import { useNavigation } from '@react-navigation/native';
import { isAxiosError, isCancel } from 'axios';
import type { HttpError } from '@/api/client';
import { extractKSTCode, onKsErrorFormatter, ToldError } from '@/api/errors';
import type { Context } from '@/session/facts';
import { useNotification } from '@/session/notifications';
import { useFacts } from '@/session/useFacts';
import { ask } from './ask';
import { type Action, type Desk, press, type Voice } from './press';

/** What an action works with on this screen; `more` adds what only the screen knows. */
export function useDesk(more?: Partial<Desk>): Desk {
  const navigation = useNavigation<{ navigate: (screen: string, params?: object) => void }>();
  const own: Omit<Desk, keyof Context> = {
    ask,
    open: ({ screen, params }) => navigation.navigate(screen, params),
    flip: () => {},
    filters: [],
    fixed: [],
    sorts: [],
  };
  return useFacts({ ...own, ...more });
}

/** Gives the function that carries out an action: `run(action, rows)`. `reload` reads the screen's data again. */
export function useActions(desk: Desk, reload: () => unknown = () => {}) {
  const voice = useVoice(reload);
  return <R>(action: Action<R>, rows: R[], answer?: unknown) => press(action, rows, desk, voice, answer);
}

function useVoice(reload: () => unknown): Voice {
  const { showKsNotification, showLoadingNotification, cleanKsNotifications } = useNotification();
  return {
    toast: ({ title, text, type = 'success' }) => showKsNotification({ title, description: text, type }),
    wait: (text) => {
      showLoadingNotification({ description: text });
      return cleanKsNotifications;
    },
    refuse: (error) => {
      // One failure gives one message, and a request ended on purpose gives none.
      if (error instanceof ToldError || isCancel(error)) return;
      if (!isAxiosError(error)) console.error(error);
      onKsErrorFormatter(error as HttpError);
    },
    codeOf: (error) => (isAxiosError(error) ? extractKSTCode(error) : undefined),
    reload,
  };
}
