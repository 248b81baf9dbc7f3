import type { ReportRows } from '@/table/grid';

export const paymentReports = {} satisfies ReportRows;
