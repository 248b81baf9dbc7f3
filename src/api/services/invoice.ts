import type { Id } from '../client';
import type { VendorInvoice } from '../records/products';
import type { Other } from '../records/search';
import { Service } from '../service';

type OnInvoice = { invoiceId: Id; installmentIds: Id[] };

export class InvoiceService extends Service {
  addInstallmentsOnInvoiceBO = ({ installmentIds, invoiceId }: OnInvoice): Promise<Other> =>
    this.post('addInstallmentsOnInvoiceBO', { path: { invoiceId }, body: installmentIds });
  removeInstallmentsOnInvoiceBO = ({ installmentIds, invoiceId }: OnInvoice): Promise<Other> =>
    this.delete('addInstallmentsOnInvoiceBO', { path: { invoiceId }, body: installmentIds });
  searchVendorSummaryInvoicesBO = this.search<VendorInvoice>('vendorSummarySearchInvoiceBO', { asIs: true });
}

export const invoiceService = new InvoiceService();
