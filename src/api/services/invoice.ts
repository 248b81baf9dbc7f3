import type { Id } from '../client';
import type { VendorInvoice } from '../records/products';
import type { UnknownRecord } from '../records/search';
import { Service } from '../service';

type OnInvoice = { invoiceId: Id; installmentIds: Id[] };

export class InvoiceService extends Service {
  addInstallmentsOnInvoiceBO = ({ installmentIds, invoiceId }: OnInvoice): Promise<UnknownRecord> =>
    this.post('addInstallmentsOnInvoiceBO', { path: { invoiceId }, body: installmentIds });
  removeInstallmentsOnInvoiceBO = ({ installmentIds, invoiceId }: OnInvoice): Promise<UnknownRecord> =>
    this.delete('addInstallmentsOnInvoiceBO', { path: { invoiceId }, body: installmentIds });
  searchVendorSummaryInvoicesBO = this.search<VendorInvoice>('vendorSummarySearchInvoiceBO', { asIs: true });
}

export const invoiceService = new InvoiceService();
