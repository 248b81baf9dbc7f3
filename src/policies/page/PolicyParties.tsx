import { RowCards } from '@/table/RowCards';
import type { Column } from '@/table/types';
import { type PolicyPage, withQuota } from './facts';

const columns: Column[] = [
  { field: 'personFullName', label: 'Nume persoană' },
  { field: 'personCif', label: 'CNP/CUI' },
];

export function PolicyParties({ page }: { page: PolicyPage }) {
  const rows = page.policy.policyPartyDetails ?? [];
  return <RowCards rows={rows} columns={withQuota(page) ? columns : columns} nameOf={(row) => row.personFullName} />;
}
