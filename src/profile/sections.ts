import type { ComponentType } from 'react';
import type { Platform } from '@/api/records/search';
import type { CurrentUser } from '@/api/records/users';
import type { IconName } from '@/components/KsIcon';
import { FEATURE_ROLES } from '@/session/rights';
import { ScreenNames } from '@/session/screenNames';
import { AccountSecurity } from './AccountSecurity';
import { ProfileNetwork } from './network/ProfileNetwork';
import { ProfileAddress } from './ProfileAddress';
import { ProfileDetails } from './ProfileDetails';
import { ProfilePlatform } from './ProfilePlatform';
import { ProfileTheme } from './ProfileTheme';
import { UTIL_LINKS_DATA, UtilLinks } from './UtilLinks';

export type ProfileSectionEntry = {
  name: string;
  icon: IconName;
  key: string;
  /** The screen that the entry opens. If omitted, `PROFILE_SECTION_SCREEN` opens and shows the entry's `Content`. */
  screen?: typeof ScreenNames.INSURANCE_PORTAL_SCREEN;
  disabled?: boolean;
};
export type ProfileSectionGroup = { name: string; screens: ProfileSectionEntry[] };

type Section = Omit<ProfileSectionEntry, 'disabled'> & {
  group: 'General' | 'Configuratii' | 'Testare';
  /** Whether the user sees the entry. If omitted, everybody does. */
  when?: (user: CurrentUser, platform?: Platform) => boolean | undefined;
  /** Whether the entry is visible but disabled. */
  locked?: (user: CurrentUser) => boolean | undefined;
  /** The content of the entry's page. Omitted if the entry opens a `screen` of its own. */
  Content?: ComponentType<{ assistantId: number }>;
};

/** The entries of the profile's menu, in the order in which they are shown. */
const SECTIONS: Section[] = [
  {
    group: 'General',
    name: 'Detalii cont',
    icon: 'account-details-outline',
    key: 'account-details',
    Content: ProfileDetails,
  },
  { group: 'General', name: 'Adresa', icon: 'home-variant-outline', key: 'address', Content: ProfileAddress },
  {
    group: 'General',
    name: 'Portal asiguratori',
    icon: 'dock-window',
    key: 'insurance-portal',
    when: ({ userRights }, platform) =>
      platform === 'FO' && FEATURE_ROLES.FO_DRAWER_PORTAL_BUTTON.every((right) => userRights?.includes(right)),
    locked: ({ blocked }) => blocked,
    screen: ScreenNames.INSURANCE_PORTAL_SCREEN,
  },
  {
    group: 'General',
    name: 'Link-uri utile',
    icon: 'link',
    key: 'util-links',
    when: () => UTIL_LINKS_DATA.some(({ links }) => links.length > 0),
    Content: UtilLinks,
  },
  { group: 'Configuratii', name: 'Aspect', icon: 'theme-light-dark', key: 'theme', Content: ProfileTheme },
  {
    group: 'Configuratii',
    name: 'Securitate cont',
    icon: 'account-lock',
    key: 'account-security',
    Content: AccountSecurity,
  },
  {
    group: 'Configuratii',
    name: 'Platforma',
    icon: 'selection-multiple',
    key: 'platform',
    when: ({ userType }) => userType === 'BOTH',
    Content: ProfilePlatform,
  },
  {
    group: 'Testare',
    name: 'Network logs',
    icon: 'access-point-network',
    key: 'network',
    when: ({ userRights }) => userRights?.includes('BACKOFFICE_CONFIG_READ'),
    Content: ProfileNetwork,
  },
];

/** Returns the menu entries that the user may see, by group. */
export function sections(user: CurrentUser, platform?: Platform): ProfileSectionGroup[] {
  const shown = SECTIONS.filter(({ when }) => !when || when(user, platform));
  return [...new Set(shown.map(({ group }) => group))].map((group) => ({
    name: group,
    screens: shown
      .filter((section) => section.group === group)
      .map(({ name, icon, key, screen, locked }) => ({ name, icon, key, screen, disabled: locked?.(user) })),
  }));
}

export const contentOf = (key: string) => SECTIONS.find((section) => section.key === key)?.Content;
