import type { ReportRows } from '@/table/grid';
import { depositCodeReports } from './depositCodeGrids';

export const paymentReports = { ...depositCodeReports } satisfies ReportRows;
