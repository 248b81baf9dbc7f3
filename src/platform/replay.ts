import { settings } from './settings';

/** What a session may hold beside the events that the app sends itself. */
type Captured = {
  crashes: boolean;
  analytics: boolean;
  performance: boolean;
  logs: boolean;
  screens: boolean;
  debugLogs: boolean;
};

let userId = '';
let session: string | undefined;

function send(message: Record<string, unknown>): void {
  if (!session) return;
  const body = JSON.stringify({
    project: settings.replayKey,
    session,
    userId,
    at: new Date().toISOString(),
    ...message,
  });
  // A report that is lost must never disturb the work that it reports on.
  void fetch(settings.replayUrl, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body }).catch(
    () => {},
  );
}

/**
 * What the session-replay service is told. Does nothing without its settings, and before a session is started.
 * Only what the app hands over is sent, never keys or pictures of the screen: PIN and passwords can't get into it.
 */
export const replay = {
  setUser(id: string): void {
    userId = id;
  },
  start(captured: Captured): void {
    if (!settings.replayKey || !settings.replayUrl) return;
    session = `${userId}-${Date.now()}`;
    send({ start: captured });
  },
  stop(): void {
    session = undefined;
  },
  setMetadata(key: string, value: string): void {
    send({ metadata: { [key]: value } });
  },
  event(name: string, payload: string): void {
    send({ event: name, payload });
  },
};
