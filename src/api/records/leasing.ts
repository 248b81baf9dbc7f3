import type { AddressResponse } from './addresses';
import type { CaenCodeEntry, CompanyTypeEntry } from './clients';

/** A company that lets vehicles. */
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
