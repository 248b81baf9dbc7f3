import type { Platform } from './search';

/** A setting of the brokerage, stored on the backend. For on/off settings, the value "true" means on. */
export type EnvVar = { id?: number; code: string; value: string | null; platform: Platform | 'BOTH' };

export type SystemParam = { id?: number; code: string; value: string };

/** Settings that enable ways to pay and to deposit money. */
export type PaymentInfoConfig = {
  depositCodeEnabled: boolean;
  paymentLinkEnabled: boolean;
  changePaymentMethodInFo: boolean;
  depositCodePaymentLinkEnabled: boolean;
  specificBankAccountsEnabled: boolean;
};

export type BrokerSmsConfig = {
  sendSmsEnabled: boolean;
  sendSmsAutomatic: boolean;
  sendSmsManualFo: boolean;
  SendSmsAutomaticDueDate: boolean;
};

/** `PLATFORM`: the client's details are completed first, then the client signs documents. `EXTERNAL`: the reverse. */
export type OnboardingFlow = 'PLATFORM' | 'EXTERNAL';

export type BankAccount = { id: number; bank: { name: string }; iban: string; currency: string };
