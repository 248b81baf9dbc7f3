import type { ReportRows } from '@/table/grid';
import { birthdays } from './birthdays';
import { newPolicies } from './newPolicies';
import { topCashing } from './topCashing';

export const ownReports = {
  policies: { grid: newPolicies, withStructureVisibility: true },
  topCashing: { grid: topCashing },
  birthdays: { grid: birthdays },
} satisfies ReportRows;
