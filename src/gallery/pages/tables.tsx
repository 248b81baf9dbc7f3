import { Fragment, useState } from 'react';
import { KsSegmentedButtons } from '@/components/KsSegmentedButtons';
import { seeOwn, seeStructure } from '@/reports/structure';
import { KsTable } from '@/table/KsTable';
import { RowCards } from '@/table/RowCards';
import { localPolicies, localPolicyRows, policies, policyCards, widePolicies } from '../policies';
import type { GalleryPage } from '../Sample';

const HEIGHT = 75;

const TABLES = {
  Tabel: (
    <KsTable
      grid={policies}
      on={{ structure: false, hideLinks: true }}
      actions={[seeStructure, seeOwn]}
      height={HEIGHT}
    />
  ),
  'Tabel lat': <KsTable grid={widePolicies} on={{ structure: true }} height={HEIGHT} />,
  Carduri: <KsTable grid={policyCards} height={HEIGHT} />,
  'Carduri scurte': (
    <RowCards
      short
      rows={localPolicyRows.slice(0, 5)}
      columns={['policyNumber', 'clientName', 'pbsRon']}
      nameOf={({ policyNumber }) => policyNumber}
      edit={() => {}}
      remove={() => {}}
    />
  ),
  'Rânduri locale': <KsTable grid={localPolicies} data={localPolicyRows} height={HEIGHT} />,
};
const kinds = Object.keys(TABLES) as (keyof typeof TABLES)[];

function Page() {
  const [kind, setKind] = useState(kinds[0]);
  return (
    <>
      <KsSegmentedButtons
        buttons={kinds.map((value) => ({ value, label: value }))}
        value={kind}
        onValueChange={setKind}
      />
      <Fragment key={kind}>{TABLES[kind]}</Fragment>
    </>
  );
}

export default { title: 'Tabele', Page } satisfies GalleryPage;
