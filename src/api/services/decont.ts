import type { Id } from '../client';
import { fixedMutation, Service } from '../service';

type InstallmentIds = { installmentIds: Id[] };
type Distribution = InstallmentIds & { commissionDistributionType: string; reason?: string; percent?: number };

/** Changes the discounts and commissions of installments. Only the back office can do this. */
export class DecontService extends Service {
  updateCommercialDiscountBO = fixedMutation((discount: InstallmentIds & { commercialDiscount: number }) =>
    this.execute('PATCH', 'updateCommercialDiscountBO', { body: discount }),
  );
  updateInstallmentCommissionDistributionTypeBO = fixedMutation(
    ({ installmentIds, commissionDistributionType, reason, percent }: Distribution) =>
      this.execute('PATCH', 'updateBOInstallmentCommissionDistributionType', {
        body: { installmentIds, commissionDistributionType, reason, percent },
      }),
  );
  updateInstallmentsCommissionPercentBO = fixedMutation(
    ({ installmentIds, percentage }: InstallmentIds & { percentage: number }) =>
      this.execute('PATCH', 'updateBOInstallmentsCommissionPercent', { body: { installmentIds, percentage } }),
  );
}

export const decontService = new DecontService();
