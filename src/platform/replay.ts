import { settings } from './settings';

/** Sent to the session-replay service when a session starts. The app itself ignores these options. */
type CaptureOptions = {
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
  // Errors are ignored, because the user's work doesn't depend on this service.
  void fetch(settings.replayUrl, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body }).catch(
    () => {},
  );
}

/**
 * Sends events to the session-replay service, if the build has a key and a URL for it. Key presses and screenshots are
 * never sent, because they could reveal PINs and passwords.
 */
export const replay = {
  setUser(id: string): void {
    userId = id;
  },
  start(options: CaptureOptions): void {
    if (!settings.replayKey || !settings.replayUrl) return;
    session = `${userId}-${Date.now()}`;
    send({ start: options });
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
