import { useKsTheme } from '@/theme/theme';
import { type CBrokerConfigContext, useBrokerConfig } from './brokerConfig';
import { useEnvVars } from './envVars';
import { type Context, factsOf } from './facts';
import { usePlatform } from './platform';
import { useTranslations } from './translations';
import { useUserDetails } from './user';

/** The facts as they stand; `more` adds what only the screen knows. */
export function useFacts<More extends Partial<Context>>(more?: More): Context & More {
  const { platform } = usePlatform();
  const { currentUser: user } = useUserDetails();
  const { getEnvVar } = useEnvVars();
  const { getTranslation } = useTranslations();
  const settings = useBrokerConfig();
  const dark = useKsTheme().state.theme === 'dark';
  return joined(factsOf({ platform, user, getEnvVar, getTranslation, dark }), settings, more);
}

// Apart from the hook: the compiler keeps nothing of one that holds a getter, and lists would draw all rows each time.
const joined = <More extends Partial<Context>>(facts: Context, settings: CBrokerConfigContext, more?: More) => ({
  ...facts,
  // Read from the backend when a screen first asks for them. A copy of these facts would ask too.
  get productTypes() {
    return settings.productTypes;
  },
  ...(more as More),
});
