import type { Id } from '../client';
import type { UnknownRecord } from '../records/search';
import type { BrokerSmsConfig, OnboardingFlow } from '../records/settings';
import { Service } from '../service';

const SIGNED_FIRST = 'Semnare documente apoi completare detalii client';
const flowOf = (setting: unknown): OnboardingFlow => (setting === SIGNED_FIRST ? 'EXTERNAL' : 'PLATFORM');

export class ConfigurationService extends Service {
  fetchOnboardingFlowTypeFO = async () => flowOf(await this.get('documentOnboardFlowTypeFO'));
  fetchOnboardingFlowTypeBO = async () => flowOf(await this.get('documentOnboardFlowTypeBO'));
  fetchOnboardingDntPerProductFlowFO = (): Promise<boolean> => this.get('documentOnboardDntPerProductFlowFO');
  fetchOnboardingDntPerProductFlowBO = (): Promise<boolean> => this.get('documentOnboardDntPerProductFlowBO');
  fetchAcceptingOfferFlowFO = (): Promise<boolean> => this.get('acceptingOfferFlowFO');
  fetchAcceptingOfferFlowBO = (): Promise<boolean> => this.get('acceptingOfferFlowBO');
  fetchBrokerSmsConfigFO = (): Promise<BrokerSmsConfig> => this.get('smsConfigFO');
  fetchBrokerSmsConfigBO = (): Promise<BrokerSmsConfig> => this.get('smsConfigBO');

  searchBrokerCommissionRulesBO = this.search<UnknownRecord>('searchBrokerCommissionRulesBO', { asIs: true });
  putBrokerCommissionRuleBO = (rule: UnknownRecord): Promise<UnknownRecord> =>
    this.put('putBrokerCommissionRuleBO', { body: rule });
  deleteBrokerCommissionRuleBO = (path: { brokerCommissionRuleId: Id }) =>
    this.execute('DELETE', 'deleteBrokerCommissionRuleBO', { path });
}

export const configurationService = new ConfigurationService();
