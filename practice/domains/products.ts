// What the insurers' forms offer to choose from: one list a product, and the descriptions of homes.
import type { Paths } from '../domain';

type Texts = Record<string, string>;
const coded = (names: Texts) => Object.entries(names).map(([code, name]) => ({ code, name }));
const described = (...names: string[]) => names.map((description, index) => ({ id: index + 1, description }));
const typed = (names: Texts) => Object.entries(names).map(([type, name]) => ({ type, name }));

const SAFE_TRAVEL = {
  travelDestination: [
    {
      type: 'EUROPA',
      name: 'Europa',
      travelPlan: typed({ STANDARD: 'Standard 30.000 EUR', PLUS: 'Plus 50.000 EUR', SKI: 'Schi 50.000 EUR' }),
    },
    { type: 'LUME', name: 'Toată lumea', travelPlan: typed({ PLUS: 'Plus 50.000 EUR', TOP: 'Top 100.000 EUR' }) },
  ],
};

const CAMINUL_MEU_TEXTS: Texts = {
  constructionAuthorizationTooltip: 'Clădirea are autorizație de construcție',
  constructionAuthorizationRespectedTooltip: 'Autorizația de construcție a fost respectată',
  firstRiskInsuranceTooltip: 'Asigurare la prim risc',
  seismicRiskTooltip: 'Clădirea este încadrată într-o clasă de risc seismic',
  floodAreaDeclarationTooltip: 'Zonă inundată în ultimii 5 ani',
  avalancheAreaDeclarationTooltip: 'Zonă cu avalanșe de zăpadă',
  landslidesAreaDeclarationTooltip: 'Zonă cu alunecări de teren',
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
/** Each cover with a deductible of its own, and what the insurer calls it. */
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

const inEuro = (...sums: string[]) => sums.map((code) => ({ currency: 'EUR', code }));
const ABC_HOUSE = {
  paymentFrequency: coded({ 0: 'Integral', 1: 'Anual', 3: 'Trimestrial', 6: 'Semestrial' }),
  installmentsNo: [2, 4],
  insurancePlan: coded({ 1: 'Bază', 2: 'Bază și răspundere', 3: 'Bază și accidente', 4: 'Complet' }),
  occupationType: coded({ P: 'Permanent', T: 'Temporar' }),
  coverage: coded({ STD: 'Standard', EXT: 'Extins' }),
  insuredAmountSemnification: coded({ I: 'Valoare de înlocuire', R: 'Valoare reală' }),
  clauseC1InsuredSum: 'C1: Cheltuieli de curățare și demolare',
  clauseC2InsuredSum: 'C2: Furt prin efracție',
  clauseC3InsuredSum: 'C3: Fenomene electrice',
  clauseC4InsuredSum: 'C4: Vandalism',
  clauseC5InsuredSum: 'C5: Spargerea bunurilor casabile',
  clauseC6InsuredSum: 'C6: Inundații de la vecini',
  clauseC7InsuredSum: 'C7: Cazare temporară',
  clauseC8Type: [
    { code: 'STANDARD', name: 'Standard', toolTip: 'Instalator, electrician', clauseC8InsuredSum: inEuro('200') },
    { code: 'EXTRA', name: 'Extra', toolTip: 'Și lăcătuș, geamgiu', clauseC8InsuredSum: inEuro('400') },
    { code: 'PROTECT', name: 'Protect', toolTip: 'Doar la cerere', clauseC8InsuredSum: [] },
  ],
};

export const paths: Paths = ({ on }) => {
  on('GET', ['getOmniasigSafeTravelUtilsFO', 'getOmniasigSafeTravelUtilsBO'], () => SAFE_TRAVEL);
  on('GET', ['getAsiromCaminulMeuUtilsFO', 'getAsiromCaminulMeuUtilsBO'], () => CAMINUL_MEU);
  on('GET', ['getAbcHouseUtilsFO', 'getAbcHouseUtilsBO'], () => ABC_HOUSE);
  on('GET', ['getBuildingStructureTypesFO', 'getBuildingStructureTypesBO'], () =>
    described('Beton armat', 'Cărămidă', 'Lemn', 'Chirpici'),
  );
  on('GET', ['getConstructionTypesFO', 'getConstructionTypesBO'], () => described('Apartament', 'Vilă', 'Casă'));
  on('GET', ['getInsuredSumtTypesFO', 'getInsuredSumtTypesBO'], () => described('De piață', 'De înlocuire', 'Reală'));
  on('GET', ['getSeismicRiskTypesFO', 'getSeismicRiskTypesBO'], () =>
    described('Fără risc', 'RS I', 'RS II', 'RS III'),
  );
};
