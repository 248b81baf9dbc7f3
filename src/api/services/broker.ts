import type { Id } from '../client';
import type { Option } from '../records/search';
import type { SystemParam } from '../records/settings';
import { Service } from '../service';

type NewOption = Partial<Option>;

/** The brokerage's branches, agencies, job titles, cost centers and system parameters. */
export class BrokerService extends Service {
  searchBrokerBranchesFO = this.search<Option>('searchBrokerBranchesFO', { asIs: true });
  searchBrokerBranchesBO = this.search<Option>('searchBrokerBranchesBO', { asIs: true });
  createBrokerBranchBO = (branch: NewOption): Promise<Option> => this.post('createBrokerBranch', { body: branch });
  updateBrokerBranchBO = (branch: Option): Promise<Option> => this.put('updateBrokerBranch', { body: branch });
  deleteBrokerBranchBO = (brokerBranchId: Id) =>
    this.execute('DELETE', 'delteBrokerBranch', { path: { brokerBranchId } });

  searchBrokerAgenciesBO = this.search<Option>('searchBrokerAgencies', { asIs: true });
  createBrokerAgencyBO = (agency: NewOption): Promise<Option> => this.post('createBrokerAgency', { body: agency });
  updateBrokerAgencyBO = (agency: Option): Promise<Option> => this.put('updateBrokerAgency', { body: agency });
  deleteBrokerAgencyBO = (brokerAgencyId: Id) =>
    this.execute('DELETE', 'delteBrokerAgency', { path: { brokerAgencyId } });

  searchBrokerJobTitlesBO = this.search<Option>('searchBrokerJobTitles', { asIs: true });
  /** The front office has no endpoint for job titles, so it uses the back office's endpoint. */
  searchBrokerJobTitlesFO = this.searchBrokerJobTitlesBO;
  createBrokerJobTitleBO = (title: NewOption): Promise<Option> => this.post('createBrokerJobTitles', { body: title });
  updateBrokerJobTitleBO = (title: Option): Promise<Option> => this.put('updateBrokerJobTitles', { body: title });
  deleteBrokerJobTitleBO = (brokerJobTitleId: Id) =>
    this.execute('DELETE', 'delteBrokerJobTitles', { path: { brokerJobTitleId } });

  searchBrokerCostCentersFO = this.search<Option>('searchBrokerCostCenterFO', { asIs: true });
  searchBrokerCostCentersBO = this.search<Option>('searchBrokerCostCenterBO', { asIs: true });
  addNewBrokerCostCenterBO = (center: NewOption): Promise<Option> =>
    this.post('createBrokerCostCenterBO', { body: center });
  updateBrokerCostCenterBO = (center: Option): Promise<Option> =>
    this.put('updateBrokerCostCenterBO', { body: center });
  deleteBrokerCostCenterBO = (costCenterId: Id) =>
    this.execute('DELETE', 'deteleBrokerCostCenterBO', { path: { costCenterId } });

  getSystemParamsFO = this.search<SystemParam>('getSystemParamsFO');
  getSystemParamsBO = this.search<SystemParam>('getSystemParamsBO');
  getMinimalSystemParamsBO = this.search<SystemParam>('getMinimalSystemParamsBO');
  updateSystemParamBO = (parameter: SystemParam): Promise<SystemParam> =>
    this.put('updateSystemParamBO', { body: parameter });
}

export const brokerService = new BrokerService();
