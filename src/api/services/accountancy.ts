import type { Id } from '../client';
import { onKsErrorFormatter } from '../errors';
import type { UnknownRecord } from '../records/search';
import { mutation, Service } from '../service';

/** `startEffectiveDate` is the start of the first day, `endEffectiveDate` the end of the last one. */
type Export = { vendorId?: Id; type: string; startEffectiveDate: string; endEffectiveDate: string };

const showErrors = { onError: onKsErrorFormatter };

export class AccountancyService extends Service {
  searchAnalyticalCodeRules = this.search<UnknownRecord>('analyticalCodeRuleSearchBO', { asIs: true });
  createAnalyticalCodeRule = mutation(
    (rule: UnknownRecord): Promise<UnknownRecord> => this.post('analyticalCodeRulesBO', { body: rule }),
    showErrors,
  );
  putAnalyticalCodeRule = mutation(
    (rule: UnknownRecord): Promise<UnknownRecord> => this.put('analyticalCodeRulesBO', { body: rule }),
    showErrors,
  );
  deleteAnalyticalCodeRule = mutation(
    ({ id }: { id: Id }) => this.execute('DELETE', 'analyticalCodeRuleBO', { path: { ruleId: id } }),
    showErrors,
  );
  applyAnalyticalCodeRuleBO = mutation(
    (rule: UnknownRecord) => this.execute('POST', 'applyAnalyticalCodeRuleBO', { body: rule }),
    showErrors,
  );
  exportPolicyInstallmentsReportContability = mutation(
    (request: Export) => this.download('POST', 'exportPolicyInstallmentsReportContability', { body: request }),
    showErrors,
  );
}

export const accountancyService = new AccountancyService();
