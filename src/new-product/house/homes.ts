import type { Lists } from '../form/rows';

/** How the insured building may be described: four lists that the backend keeps for each product. */
export type Homes = Lists<'structures constructions sumTypes seismicRisks'>;
