import type { Option } from '../records/search';
import { Service } from '../service';

/** The insurers' agencies. */
export class AgencyService extends Service {
  getFOAgenciesInfiniteSelect = this.search<Option>('agenciesFOSearchInfiniteSelect');
  getBOAgenciesInfiniteSelect = this.search<Option>('agenciesBOSearchInfiniteSelect');
}

export const agencyService = new AgencyService();
