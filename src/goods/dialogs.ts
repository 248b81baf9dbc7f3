import type { PolicyGood, VehicleResponse } from '@/api/records/goods';
import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';
import type { Whose } from './policy/goodForms';
import type { Kind } from './policy/kinds';

interface VehicleParams extends Whose {
  title?: string;
  /** What the button that chooses the vehicle is called. */
  actionButtonLabel?: string;
}

interface GoodParams extends Whose {
  goodType: Kind;
  /** The good to change; without one a new good is registered. */
  good?: PolicyGood;
  /** How it stands now. */
  now?: () => Promise<PolicyGood | undefined>;
}

declare module '@/components/dialogs/named' {
  interface Dialogs {
    /** The vehicle that was found or saved, and chosen. */
    VehicleModal(params: VehicleParams): VehicleResponse;
    PolicyGoodModal(params: GoodParams): PolicyGood;
  }
}

export const goodsDialogs = {
  VehicleModal: lazy(() => import('./VehicleModal')),
  PolicyGoodModal: lazy(() => import('./policy/PolicyGoodModal')),
} satisfies DialogRows;
