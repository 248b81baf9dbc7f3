import type { ReportRows } from '@/table/grid';

export const policyReports = {} satisfies ReportRows;
