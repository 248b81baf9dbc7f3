import { KsAlert } from '@/components/KsAlert';
import { useColleague } from './selling';

/** A sale that goes on may be another assistant's than the one chosen at its start. */
export function SoldFor() {
  const colleague = useColleague();
  return colleague && <KsAlert color="primary" icon="account" title={`Emitere pentru ${colleague.name}`} />;
}
