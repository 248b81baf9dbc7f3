import type { IconName } from '@/components/KsIcon';
import type { TabRoute } from '@/session/rights';

type Tab = { label: string; icon: { focused: IconName; resting: IconName } };

export const TABS: Record<TabRoute, Tab> = {
  Reports: { label: 'Rapoarte', icon: { focused: 'view-grid', resting: 'view-grid-outline' } },
  Home: { label: 'Statistici', icon: { focused: 'chart-arc', resting: 'chart-arc' } },
  NewProduct: { label: 'Emitere', icon: { focused: 'plus-circle', resting: 'plus-circle-outline' } },
  Tickets: { label: 'Tichete', icon: { focused: 'ticket-confirmation', resting: 'ticket-confirmation-outline' } },
  Profile: { label: 'Profil', icon: { focused: 'account', resting: 'account-outline' } },
};
