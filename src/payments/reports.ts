import type { ReportRows } from '@/table/grid';
import { depositCodeReports } from './depositCodeGrids';
import { paymentInfoReports } from './paymentInfoGrids';

export const paymentReports = { ...depositCodeReports, ...paymentInfoReports } satisfies ReportRows;
