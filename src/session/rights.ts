import type { Platform } from '@/api/records/search';

type ScreenCheck = {
  requiredRights?: string[];
  alternativeRights?: string[];
  userRights?: string[];
  blocked?: boolean;
  blockRestricted?: boolean;
};

/** Users need all `requiredRights`. If `alternativeRights` are given, users also need at least one of those rights. */
export function protectedScreenCheck({
  requiredRights = [],
  alternativeRights = [],
  userRights = [],
  blocked = false,
  blockRestricted = false,
}: ScreenCheck): boolean {
  const holds = (right: string) => userRights.includes(right);
  if (!requiredRights.every(holds)) return false;
  if (alternativeRights.length && !alternativeRights.some(holds)) return false;
  return !(blockRestricted && blocked);
}

/** The permissions that users need for each feature. */
export const FEATURE_ROLES = {
  FO_DRAWER_CLIENTS_BUTTON: ['FRONTOFFICE_CLIENTS_READ'],
  FO_DRAWER_PRODUCTS_BUTTON: [
    'FRONTOFFICE_CLIENTS_READ',
    'FRONTOFFICE_CLIENTS_WRITE',
    'FRONTOFFICE_GOODS_READ',
    'FRONTOFFICE_GOODS_WRITE',
    'FRONTOFFICE_POLICIES_WRITE',
    'FRONTOFFICE_POLICIES_READ',
  ],
  FO_DRAWER_PORTAL_BUTTON: [
    'FRONTOFFICE_USERS_SSO_LOGIN',
    'FRONTOFFICE_CLIENTS_WRITE',
    'FRONTOFFICE_POLICIES_WRITE',
    'FRONTOFFICE_OFFERS_WRITE',
  ],
  FO_DRAWER_OFFERS_BUTTON: ['FRONTOFFICE_POLICIES_READ', 'FRONTOFFICE_CLIENTS_READ'],
  FO_DRAWER_REPORTS_BUTTON: ['FRONTOFFICE_POLICIES_READ'],
  FO_DRAWER_STRUCTURE_BUTTON: ['FRONTOFFICE_USERS_READ'],
  FO_CLIENT_PAGE_TABLES: ['FRONTOFFICE_POLICIES_READ'],
  FO_CLIENT_DOCUMENTS_ACTIONS: ['FRONTOFFICE_CLIENTS_WRITE'],
  BO_CLIENT_DOCUMENTS_ACTIONS: ['BACKOFFICE_CLIENTS_WRITE'],
  FO_POLICY_GOODS: ['FRONTOFFICE_GOODS_READ'],
  FO_POLICY_REFUNDS: ['FRONTOFFICE_REFUND_READ'],
} satisfies Record<string, string[]>;

const SALE_RIGHTS = FEATURE_ROLES.FO_DRAWER_PRODUCTS_BUTTON;
const SALE_ALTERNATIVES = ['FRONTOFFICE_OFFERS_WRITE', 'FRONTOFFICE_POLICIES_MANUAL_WRITE'];

type TabRule = Pick<ScreenCheck, 'requiredRights' | 'alternativeRights'>;
export type TabRoute = 'Reports' | 'Home' | 'NewProduct' | 'Tickets' | 'Profile';

/** The permissions that users need for each tab. The tab bar shows the tabs in this order. */
const TAB_RULES: Record<TabRoute, { FO: TabRule; other: TabRule }> = {
  Reports: {
    FO: { requiredRights: ['FRONTOFFICE_POLICIES_READ'] },
    other: { requiredRights: ['BACKOFFICE_POLICIES_READ', 'BACKOFFICE_CLIENTS_READ', 'BACKOFFICE_GOODS_READ'] },
  },
  Home: { FO: {}, other: { requiredRights: ['BACKOFFICE_POLICIES_READ'] } },
  NewProduct: {
    FO: { requiredRights: SALE_RIGHTS, alternativeRights: SALE_ALTERNATIVES },
    other: { requiredRights: ['BACKOFFICE_POLICIES_READ'] },
  },
  Tickets: { FO: {}, other: {} },
  Profile: { FO: {}, other: {} },
};

export const tabsFor = (platform: Platform | undefined, userRights: string[] = []): TabRoute[] =>
  (Object.keys(TAB_RULES) as TabRoute[]).filter((tab) =>
    protectedScreenCheck({ ...TAB_RULES[tab][platform === 'FO' ? 'FO' : 'other'], userRights }),
  );
