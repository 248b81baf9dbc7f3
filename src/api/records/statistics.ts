/** `pbs`: the gross premiums of all issued policies. `pbi`: the part of them that has been paid. */
export type StatisticsType = 'pbs' | 'pbi';

/** Figures on the front office's dashboard: the total, and one figure for each group of products. */
export type GroupedFigures = { all?: number; rca?: number; pad?: number; optional?: number };

type Figures = { amount: number; count: number };
export type CountAndSum = Partial<Figures>;
export type TopVendor = Figures & { vendorId: number; vendorName: string };
export type TopProductType = Figures & { productTypeId: number; productType: string };
export type TopAssistant = Figures & { assistantId: number; assistantName: string };
export type TopCounty = Figures & { county: string };
export type TopPaymentMethod = Figures & { paymentMethod: string };
export type RenewRate = { renewRate?: number };

/** The premiums that an assistant has collected, and their share of all collected premiums. */
export type TopCashingRow = { assistantName: string; raf?: string; totalIncome: number; incomeWeight: number };
