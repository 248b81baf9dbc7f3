import { action } from '@/components/dialogs/press';
import { type ReportPreset, toReport } from '@/session/reports';

/** For a button in a row, `on` the report that it leads to. */
export const openReport = action<ReportPreset>({
  title: 'Deschide raportul',
  icon: 'eye',
  run: ([preset], _, { open }) => open(toReport({ ...preset, fromReport: true })),
  reload: false,
});
