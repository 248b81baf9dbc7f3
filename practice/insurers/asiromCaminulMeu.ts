import type { Paths } from '../domain';
import { coded, type Texts } from '../lists';

/** Tooltips for the questions about the building. Both home insurance products of the insurer Asirom use them. */
export const BUILDING_TEXTS: Texts = {
  constructionAuthorizationTooltip: 'Clădirea are autorizație de construcție',
  constructionAuthorizationRespectedTooltip: 'Autorizația de construcție a fost respectată',
  firstRiskInsuranceTooltip: 'Asigurare la prim risc',
  seismicRiskTooltip: 'Clădirea este încadrată într-o clasă de risc seismic',
  floodAreaDeclarationTooltip: 'Zonă inundată în ultimii 5 ani',
  avalancheAreaDeclarationTooltip: 'Zonă cu avalanșe de zăpadă',
  landslidesAreaDeclarationTooltip: 'Zonă cu alunecări de teren',
};

const CAMINUL_MEU_TEXTS: Texts = {
  ...BUILDING_TEXTS,
  inferiorFinishesTypeTooltip: 'Vopsea obișnuită, mozaic, tâmplărie din lemn de rășinoase.',
  mediumFinishesTypeTooltip: 'Vopsea lavabilă, parchet laminat, gresie și faianță.',
  superiorFinishesTypeTooltip: 'Parchet masiv, tâmplărie cu geam termopan, obiecte sanitare de calitate.',
  luxFinishesTypeTooltip: 'Marmură, esențe rare, lucrări de artizanat.',
  buildingInConstructionCoverageTooltip: 'Asigurarea clădirilor în timpul construcţiei',
  goodsValueCoverageTooltip: 'Bunuri de valoare',
  stolenGoodsCoverageTooltip: 'Furt prin efracție al bunurilor',
  neighbourFloodCoverageTooltip: 'Apă de conductă, inclusiv de la vecini',
  thirdPartyCoverageTooltip: 'Răspundere civilă față de terți',
  thirdPartyCoverageTerritorialExpansionTooltip: 'Extinderea teritorială a răspunderii civile',
  stolenConstructionPartsCoverageTooltip: 'Furtul unor elemente de construcție',
  electronicGoodsCoverageTooltip: 'Fenomene electrice la aparate',
  portableGoodsCoverageTooltip: 'Bunuri portabile în afara locuinței',
  indoorInstallationsCoverageTooltip: 'Avarii la instalațiile din interior',
  perishableGoodBreakageCoverageTooltip: 'Spargerea bunurilor casabile',
  loseRentCoverageTooltip: 'Pierderea chiriei',
  gardenCoverageTooltip: 'Grădina și împrejmuirile',
  tenantLiabilityCoverageTooltip: 'Răspunderea civilă a chiriașului',
  technicalAssistanceCoverageTooltip: 'Asistență tehnică la domiciliu',
};
/** Covers that have a deductible of their own, with the insurer's code for that deductible. */
const CAMINUL_MEU_FRANCHISES: Texts = {
  goodsValueCoverage: 'FransizaBunuriValoare',
  stolenGoodsCoverage: 'FransizaFurtBunuri',
  neighbourFloodCoverage: 'FransizaApaConducta',
  thirdPartyCoverage: 'FransizaRaspundereCivila',
  stolenConstructionPartsCoverage: 'FransizaFurtElementeConstructie',
  electronicGoodsCoverage: 'FransizaAsigurareAparatElectr',
  portableGoodsCoverage: 'FransizaAsigurareBunuriPortabile',
  indoorInstallationsCoverage: 'FransizaAsigurareInstalatii',
  perishableGoodBreakageCoverage: 'FransizaSpargereBunCasabil',
  loseRentCoverage: 'FransizaPierdereChirie',
  gardenCoverage: 'FransizaAsigurareGradina',
  tenantLiabilityCoverage: 'FransizaRaspundereCivilaChirias',
};
const CAMINUL_MEU = {
  ...CAMINUL_MEU_TEXTS,
  paymentFrequency: coded({ INTEGRAL: 'Integral', ANUAL: 'Anual', RATE: 'În rate' }),
  installmentsNo: [1, 2, 4],
  declarationValueType: coded({ INLOCUIRE: 'Valoare de înlocuire', REALA: 'Valoare reală' }),
  occupationType: coded({ PERMANENT: 'Permanent', TEMPORAR: 'Temporar', INCHIRIAT: 'Închiriat' }),
  indoorFinishesTypes: coded({ INF: 'Inferioare', MED: 'Medii', SUP: 'Superioare', LUX: 'De lux' }),
  franchise: {
    franchiseTypes: coded({
      FRANSIZA_UNICA_CONTR: 'Unică pe contract',
      FRANSIZA_CATEGORIE_BUNURI: 'Pe categorii de bunuri',
      FRANSIZA_ACOPER_RISC: 'Pe acoperiri',
    }),
    franchiseValueTypes: coded({ SUMA_ABSOLUTA: 'Sumă', PROCENT: 'Procent' }),
    franchiseNames: Object.entries(CAMINUL_MEU_FRANCHISES).map(([coverageCode, code]) => ({ code, coverageCode })),
  },
  coverage: [
    { code: 'BAZA', name: 'Acoperire de bază', tooltip: 'Incendiu, explozie, cădere de corpuri.' },
    { code: 'EXTINSA', name: 'Acoperire extinsă', tooltip: 'Și furtună, grindină, greutatea zăpezii.' },
  ],
};

/** An example of the data that the app sends to request an offer for this product. */
export const caminulMeuRequest = {
  currency: 'RON',
  periodMonths: 12,
  paymentFrequency: 'INTEGRAL',
  installmentsNo: '1',
  offerDetails: {
    insuredGoodDetails: {
      constructionAuthorization: true,
      constructionAuthorizationRespected: true,
      constructionTypeId: '1',
      buildingStructureTypeId: '1',
      insuredSumTypeId: '1',
      declarationValueType: 'INLOCUIRE',
      occupationType: 'PERMANENT',
      indoorFinishesType: 'MED',
      goodInsurance: true,
      buildingInsuredSum: '250000',
      coverage: 'BAZA',
    },
  },
};

export const paths: Paths = ({ on }) => {
  on('GET', ['getAsiromCaminulMeuUtilsFO', 'getAsiromCaminulMeuUtilsBO'], () => CAMINUL_MEU);
};
