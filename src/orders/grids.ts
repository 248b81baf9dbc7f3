import type { ReportRows } from '@/table/grid';

export const orderReports = {} satisfies ReportRows;
