import type { BankAccount } from '../records/settings';
import { Service } from '../service';

export class BankService extends Service {
  getBankAccountsFO = this.search<BankAccount>('searchBankAccountsFO');
  getBankAccountsBO = this.search<BankAccount>('searchBankAccountsBO');
}

export const bankService = new BankService();
