import type { Translations } from '@/session/translations';
import type { SelectOption } from './options';

export const BOOLEAN_SELECT_VALUES: SelectOption<boolean>[] = [
  { value: true, label: 'Da' },
  { value: false, label: 'Nu' },
];

export const INSURER_STATUS_SELECT_VALUES: SelectOption<string>[] = [
  { value: 'ACCEPTED', label: 'Acceptata' },
  { value: 'PENDING', label: 'In asteptare' },
  { value: 'DECLINED', label: 'Refuzata' },
];

export const ALL_KNOWN_PAYMENT_METHODS: SelectOption<string>[] = [
  { value: 'POS', label: 'POS' },
  { value: 'Cash', label: 'Cash' },
  { value: 'OP_Broker', label: 'OP Broker' },
  { value: 'OP_Asigurator', label: 'OP Asigurator' },
  { value: 'CardOnline', label: 'Card Online' },
  { value: 'TBI_BANK', label: 'TBI Bank' },
  { value: 'OpenBanking', label: 'Open Banking' },
];

const POSITIONS = [
  'LEADER',
  'INSURANCE_BROKER',
  'BROKERAGE_SUB_ASSISTANT',
  'AUXILIARY_ASSISTANT',
  'AUXILIARY_SUB_ASSISTANT',
] as const;

export const ASSISTANTS_POSITIONS_SELECT_VALUES = (
  getTranslation: Translations['getTranslation'],
): SelectOption<string>[] => POSITIONS.map((value) => ({ value, label: getTranslation(value) }));
