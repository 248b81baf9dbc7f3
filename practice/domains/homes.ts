// Option lists for the description of insured homes. Each insurer's own option lists are in `practice/insurers`.
import type { Paths } from '../domain';
import { described } from '../lists';

export const paths: Paths = ({ on }) => {
  on('GET', ['getBuildingStructureTypesFO', 'getBuildingStructureTypesBO'], () =>
    described(
      ...['Beton armat', 'Beton și cărămidă', 'Cărămidă', 'Piatră', 'BCA', 'Structură metalică'],
      ...['Lemn', 'Chirpici/Paiantă', 'Panouri prefabricate'],
    ),
  );
  on('GET', ['getConstructionTypesFO', 'getConstructionTypesBO'], () => described('Apartament', 'Vilă', 'Casă'));
  on('GET', ['getInsuredSumtTypesFO', 'getInsuredSumtTypesBO'], () =>
    described('De înlocuire', 'De piață', 'Reală', 'Evaluată'),
  );
  on('GET', ['getSeismicRiskTypesFO', 'getSeismicRiskTypesBO'], () =>
    described('Fără risc', 'RS I', 'RS II', 'RS III'),
  );
};
