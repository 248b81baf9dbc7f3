import type { VehicleResponse } from '@/api/records/goods';
import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';

export interface VehicleModalParams {
  title?: string;
  /** Becomes the client of a vehicle that is saved here. */
  clientId?: number;
  /** In the back office the assistant who owns the vehicle. */
  userId?: number;
  /** In the front office for whom the user works, if not for himself. */
  behalfAssistantId?: number;
  /** What the button that chooses the vehicle is called. */
  actionButtonLabel?: string;
}

declare module '@/components/dialogs/named' {
  interface Dialogs {
    /** The vehicle that was found or saved, and chosen. */
    VehicleModal(params: VehicleModalParams): VehicleResponse;
  }
}

export const goodsDialogs = { VehicleModal: lazy(() => import('./VehicleModal')) } satisfies DialogRows;
