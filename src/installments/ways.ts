import type { Desk } from '@/components/dialogs/press';
import { idsOf, type Premium, type Rate } from './premium';
import type { Growing } from './schedule';

/** Opens a dialog. Nothing: the user left, and nothing was changed; else whatever shows premiums is read again. */
type Way<Params> = (params: Params, desk: Desk) => Promise<unknown>;

type Ways = {
  /** `withReceipt` offers what was cashed its receipt at once. */
  pay: Way<{ premiums: Premium[]; withReceipt?: boolean }>;
  inform: Way<{ premiums: Premium[]; assistantId: number }>;
  addRates: Way<Growing>;
  addDifference: Way<Growing>;
  correctCommission: Way<{ rate: Rate }>;
  changeCommission: Way<{ rates: Rate[] }>;
  changeDistribution: Way<{ rates: Rate[] }>;
  /** `allowed`: all that the user may choose. */
  changeStatus: Way<{ rates: Rate[]; allowed?: 'CREATED'[] }>;
  readNotes: Way<{ rate: Rate }>;
};

/** From a schedule to the dialogs beside it. Its menus, cells and panels open them here. */
export const ways: Ways = {
  pay: (params, { ask }) => ask.dialog('PayModal', params),
  inform: (params, { ask }) => ask.dialog('PaymentInfoModal', params),
  addRates: (params, { ask }) => ask.dialog('CUInstallmentModal', params),
  addDifference: (params, { ask }) => ask.dialog('CUDifferenceInstallmentModal', params),
  correctCommission: (params, { ask }) => ask.dialog('InstallmentCorrectionModal', params),
  changeCommission: (params, { ask }) => ask.dialog('InstallmentCommissionFormModal', params),
  changeDistribution: ({ rates }, { ask }) =>
    ask.dialog('UpdateInstallmentCommissionDistributionTypeModal', { installmentIds: idsOf(rates) }),
  changeStatus: (params, { ask }) => ask.dialog('UpdateInstallmentStatusModal', params),
  readNotes: (params, { ask }) => ask.dialog('InstallmentNotesModal', params),
};
