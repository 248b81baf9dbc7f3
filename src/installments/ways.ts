import type { PaymentMethodType } from '@/api/records/payments';
import type { Desk } from '@/components/dialogs/press';
import type { Premium, Rate } from './premium';

/** Opens a dialog. Nothing: the user left, and nothing was changed; else whatever shows premiums is read again. */
type Way<Params> = (params: Params, desk: Desk) => Promise<unknown>;
/** `dueDate` is what the dialog proposes. */
type OfPolicy = { policyId: number; currency: string; assistantId: number; dueDate?: string };

type Ways = {
  /** `clientId`: who gets the mails. */
  pay: Way<{ premiums: Premium[]; clientId?: number }>;
  inform: Way<{ premiums: Premium[]; assistantId: number; mailToClientId?: number; without?: PaymentMethodType[] }>;
  addRates: Way<OfPolicy>;
  addDifference: Way<OfPolicy>;
  correctCommission: Way<{ rate: Rate }>;
  changeCommission: Way<{ rates: Rate[] }>;
  changeDistribution: Way<{ rates: Rate[] }>;
  /** `allowed`: all that the user may choose. */
  changeStatus: Way<{ rates: Rate[]; allowed?: 'CREATED'[] }>;
  readNotes: Way<{ rate: Rate }>;
};

/**
 * From a schedule to the dialogs beside it. Its menus, cells and panels offer each of them as soon as it stands here:
 *
 *   pay: (params, { ask }) => ask.dialog('PayModal', params),
 */
export const ways: Partial<Ways> = {};
