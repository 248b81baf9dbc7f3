import type { Behalf, Id } from '../client';
import type { AvailableVendor, VendorEntry, VendorSummary } from '../records/products';
import type { SearchRequest, UnknownRecord } from '../records/search';
import { listOf, mutation, Service } from '../service';

type AccountsCheck = { vendorId: Id; forPaymentInfo?: boolean };
/** `isOpAsigurator`: whether the installments were paid directly to the insurer. */
type Statement = { details?: string; isOpAsigurator?: boolean };
type OfInstallments = Statement & { installmentIds: Id[] };
/** For Allianz, `ssoUrl` isn't a URL but the token for its portal. */
type SignOn = { ssoUrl?: string };

export class VendorService extends Service {
  searchVendorsFO = this.search<VendorEntry>('allVendorsFO', { asIs: true });
  searchVendorsBO = this.search<VendorEntry>('allVendorsBO', { asIs: true });
  searchVendorsInfiniteSelectFO = this.search<VendorEntry>('allVendorsInfiniteselectFO', { asIs: true });
  searchVendorsInfiniteSelectBO = this.search<VendorEntry>('allVendorsInfiniteselectBO', { asIs: true });
  getVendorProductTypesBO = this.search<UnknownRecord>('getVendorProductTypesBO');
  getAvailableVendorsFO = (): Promise<AvailableVendor[]> => listOf(this.get('userVendorsFO'));
  getAvailableVendorsBO = ({ userId }: { userId: Id }): Promise<AvailableVendor[]> =>
    listOf(this.get('userVendorsBO', { query: { userId } }));
  vendorHasBankAccountsFO = ({ vendorId, forPaymentInfo = true }: AccountsCheck): Promise<boolean> =>
    this.get('vendorHasBankAccountsFO', { path: { vendorId }, query: { forPaymentInfo } });
  vendorHasBankAccountsBO = ({ vendorId, forPaymentInfo = true }: AccountsCheck): Promise<boolean> =>
    this.get('vendorHasBankAccountsBO', { path: { vendorId }, query: { forPaymentInfo } });
  updatePaymentMethodVendorBO = mutation(
    ({ vendorId, methodIds }: { vendorId: Id; methodIds: Id[] }): Promise<UnknownRecord> =>
      this.patch('paymentMethodsVendorBO', { path: { vendorId }, body: methodIds }),
  );
  getSSOPortalLink = (path: { vendorId: Id }, behalfAssistantId: Behalf): Promise<SignOn> =>
    this.post('sso', { path, query: { behalfAssistantId } });
  getSSOAllianzPortalLink = (behalfAssistantId: Behalf): Promise<SignOn> =>
    this.get('ssoAllianz', { query: { behalfAssistantId } });

  createVendorSummaryByIDsBO = ({
    installmentIds,
    details,
    isOpAsigurator = false,
  }: OfInstallments): Promise<UnknownRecord> =>
    this.post('vendorSummaryCreateByIdsBO', { body: { isOpAsigurator, details, installmentIds } });
  createVendorSummaryBySearchPolicyInstallmentsBO = ({
    details,
    isOpAsigurator = false,
    ...searchRequest
  }: Statement & SearchRequest): Promise<UnknownRecord> =>
    this.post('vendorSummaryCreateBySearchPolicyInstallmentsBO', { body: { isOpAsigurator, searchRequest, details } });
  addInstallmentToVendorSummaryBO = ({
    vendorSummaryId,
    installmentIds,
    details,
    isOpAsigurator = false,
  }: OfInstallments & { vendorSummaryId: Id }) =>
    this.execute('POST', 'vendorSummaryInstallmentsBO', {
      path: { vendorSummaryId },
      body: { details, installmentIds, isOpAsigurator },
    });
  searchVendorSummaryBO = this.search<VendorSummary>('vendorSummarySearchBO', { asIs: true });
}

export const vendorService = new VendorService();
