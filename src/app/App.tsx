import { KsLoading } from '@/components/KsLoading';
import { useCognito } from '@/session/cognito';
import { LocalAuth } from './lock/LocalAuth';
import { AuthNavigator } from './signin/AuthNavigator';
import { TryAgain } from './TryAgain';

export function App() {
  const { logInState, restore } = useCognito();
  if (logInState.loading) return <KsLoading />;
  if (logInState.unreachable) return <TryAgain what="autentificarea" onTryAgain={restore} />;
  if (!logInState.loggedIn) return <AuthNavigator />;
  return <LocalAuth />;
}
