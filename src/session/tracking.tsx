import { createContext, type PropsWithChildren, useContext } from 'react';
import { replay } from '@/platform/replay';
import { useAppConfig } from './appConfig';

type TrackedUser = { id: number; email: string };

const ALL = { crashes: true, analytics: true, performance: true, logs: true, screens: true, debugLogs: true };

const TrackingContext = createContext({ startTracking: (_user: TrackedUser): void => {} });

export const useTracking = () => useContext(TrackingContext);

export function TrackingProvider({ children }: PropsWithChildren) {
  const broker = useAppConfig().appConfig?.brokerName ?? '';

  const startTracking = ({ id, email }: TrackedUser) => {
    replay.setUser(`${broker}-${id}`);
    replay.start(ALL);
    replay.setMetadata('email', email);
    replay.setMetadata('broker', broker);
  };

  return <TrackingContext value={{ startTracking }}>{children}</TrackingContext>;
}
