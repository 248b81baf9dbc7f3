import type { ReportRows } from '@/table/grid';

export const goodsReports = {} satisfies ReportRows;
