import type { ReportRows } from '@/table/grid';

export const ownReports = {} satisfies ReportRows;
