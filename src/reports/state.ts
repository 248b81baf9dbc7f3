import type { SearchFilter, SearchSort } from '@/api/records/search';
import type { ReportEntry } from './catalogue';

/** What the reports screen shows, and what whoever opened the report hands to its grid. */
export type ReportState = {
  selectedReport?: Pick<ReportEntry, 'value'>;
  /** Whose data a report with the structure switch opens on. */
  initialStructureType: 'personal' | 'structure';
  filters: SearchFilter[];
  sorts: SearchSort[];
  metaData: Record<string, unknown>;
};

/** What another screen may ask for: a report and whatever its grid is to start with. */
export type ReportPreset = Partial<ReportState>;

export const initialState: ReportState = { initialStructureType: 'personal', filters: [], sorts: [], metaData: {} };

/** An entry that holds others opens from the drawer alone. */
const leavesOf = (entries: ReportEntry[]) => entries.flatMap((entry) => entry.childrens ?? [entry]);

/** The report to start with. `refused`: the preset's own doesn't exist for this user, and the first one stands in. */
export function stateFor(allowed: ReportEntry[], preset: ReportPreset = {}): { state: ReportState; refused: boolean } {
  const leaves = leavesOf(allowed);
  const { selectedReport, initialStructureType = 'personal' } = preset;
  if (!selectedReport)
    return { state: { ...initialState, selectedReport: leaves[0], initialStructureType }, refused: false };

  const exists = leaves.some(({ value }) => value === selectedReport.value);
  return exists
    ? { state: { ...initialState, ...preset }, refused: false }
    : { state: { ...initialState, selectedReport: allowed[0], initialStructureType }, refused: true };
}
