/** Written premiums, by the policies issued; or collected ones. */
export type StatisticsType = 'pbs' | 'pbi';

/** Figures of the front office's dashboard, in all and by group of products. */
export type GroupedFigures = { all?: number; rca?: number; pad?: number; optional?: number };

type Figures = { amount: number; count: number };
export type CountAndSum = Partial<Figures>;
export type TopVendor = Figures & { vendorId: number; vendorName: string };
export type TopProductType = Figures & { productTypeId: number; productType: string };
export type TopAssistant = Figures & { assistantId: number; assistantName: string };
export type TopCounty = Figures & { county: string };
export type TopPaymentMethod = Figures & { paymentMethod: string };
export type RenewRate = { renewRate?: number };

/** One assistant's receipts, and their share of all. */
export type TopCashingRow = { assistantName: string; raf?: string; totalIncome: number; incomeWeight: number };
