import type { Id } from '../client';
import { onKsErrorFormatter } from '../errors';
import type { Other } from '../records/search';
import { mutation, Service } from '../service';

/** From the start of the first day to the end of the last. */
type Export = { vendorId?: Id; type: string; startEffectiveDate: string; endEffectiveDate: string };

const shown = { onError: onKsErrorFormatter };

export class AccountancyService extends Service {
  searchAnalyticalCodeRules = this.search<Other>('analyticalCodeRuleSearchBO', { asIs: true });
  createAnalyticalCodeRule = mutation(
    (rule: Other): Promise<Other> => this.post('analyticalCodeRulesBO', { body: rule }),
    shown,
  );
  putAnalyticalCodeRule = mutation(
    (rule: Other): Promise<Other> => this.put('analyticalCodeRulesBO', { body: rule }),
    shown,
  );
  deleteAnalyticalCodeRule = mutation(
    ({ id }: { id: Id }) => this.nothing('DELETE', 'analyticalCodeRuleBO', { path: { ruleId: id } }),
    shown,
  );
  applyAnalyticalCodeRuleBO = mutation(
    (rule: Other) => this.nothing('POST', 'applyAnalyticalCodeRuleBO', { body: rule }),
    shown,
  );
  exportPolicyInstallmentsReportContability = mutation(
    (request: Export) => this.bytes('POST', 'exportPolicyInstallmentsReportContability', { body: request }),
    shown,
  );
}

export const accountancyService = new AccountancyService();
