import type { LegalType, PolicyPartyType } from '@/api/records/clients';
import type { IconName } from '@/components/KsIcon';

/** The labels of the party types, in the order in which lists and forms show them. */
export const MAP_POLICY_PARTY_TYPE_VALUE_LABEL: Record<PolicyPartyType, string> = {
  OWNER: 'Proprietar',
  CONTRACTOR: 'Contractant',
  USER: 'Utilizator',
  INSURED: 'Asigurat',
  BENEFICIARY: 'Beneficiar',
};

export const MAP_POLICY_PARTY_TYPE_ICON_NAME: Record<PolicyPartyType, IconName> = {
  OWNER: 'account-tie',
  CONTRACTOR: 'account-details',
  USER: 'account-box-outline',
  INSURED: 'account-child',
  BENEFICIARY: 'account-star',
};

export const POLICY_PARTY_TYPES = Object.keys(MAP_POLICY_PARTY_TYPE_VALUE_LABEL) as PolicyPartyType[];

export const POLICY_PARTY_TYPE_ITEMS = POLICY_PARTY_TYPES.map((value) => ({
  value,
  label: MAP_POLICY_PARTY_TYPE_VALUE_LABEL[value],
}));

export const MapLegalTypeValueToLabel: Record<LegalType, string> = { PF: 'Persoană fizică', PJ: 'Persoană juridică' };
