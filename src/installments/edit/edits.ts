import type { Desk } from '@/components/dialogs/press';
import type { Rate } from '../premium';

/** Opens a dialog. True: it has changed something, and whatever shows premiums is read again. */
type Edit<Params> = (params: Params, desk: Desk) => Promise<true | undefined>;
type OfPolicy = { policyId: number; currency: string; assistantId: number; dueDate?: string };

type Edits = {
  /** `dueDate` is what the dialog proposes. */
  addRates: Edit<OfPolicy>;
  /** `dueDate` is that of the rate before it. */
  addDifference: Edit<OfPolicy>;
  correctCommission: Edit<{ rate: Rate }>;
  changeCommission: Edit<{ rates: Rate[] }>;
  changeDistribution: Edit<{ rates: Rate[] }>;
  /** `allowed`: all that the user may choose. */
  changeStatus: Edit<{ rates: Rate[]; allowed?: 'CREATED'[] }>;
  readNotes: Edit<{ rate: Rate }>;
};

/**
 * The ways into the dialogs of this folder. A schedule's menus, cells and panels offer each of them as soon as it stands
 * here:
 *
 *   readNotes: ({ rate }, { ask }) => ask.dialog('InstallmentNotesModal', { rate }),
 */
export const edits: Partial<Edits> = {};
