import { allClients, companyClients, individualClients, structureClients } from '@/clients/grids';
import type { Context } from '@/session/facts';
import type { Grid } from '@/table/grid';
import type { ReportKey } from './catalogue';

export type Report = {
  grid: Grid;
  /** In the front office it switches between the user's own data and the structure's. */
  withStructureVisibility?: true;
  on?: Context['on'];
};

/** The grid of each report. A report without one isn't offered. */
export const MapValueToReport: { [Key in ReportKey]?: Report } = {
  clients: { grid: allClients },
  individualClients: { grid: individualClients },
  companyClients: { grid: companyClients },
  structureClients: { grid: structureClients, on: { structure: true } },
};
