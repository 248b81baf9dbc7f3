import type { AddressResponse } from './addresses';
import type { CaenCodeEntry, CompanyTypeEntry } from './clients';

export type LeasingCompany = {
  id: number;
  cui: number;
  companyName: string;
  email?: string;
  phoneNumber?: string;
  registrationNumber?: string;
  companyType?: CompanyTypeEntry;
  caenCode?: CaenCodeEntry;
  addressDetails?: AddressResponse;
};
