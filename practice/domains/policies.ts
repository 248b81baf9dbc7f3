// The policies of all clients, and the reports over them.
import type { DistributionChannel, PolicyStatus } from '@/api/records/policies';
import { byId, type Call, findRow, needRight, type Paths } from '../domain';
import { refuse } from '../refuse';
import { type Names, search, stats } from '../search';
import { createDice, type Dice, day, now } from '../seeding';
import type { Seed, Store } from '../store';
import { clientName, visibleUsers } from './clients';
import { ratesOf } from './exchangeRates';

export type PolicyRecord = {
  id: number;
  series: string;
  number: string;
  status: PolicyStatus;
  issueDate: string;
  startDate: string;
  endDate: string;
  createdDate: string;
  /** The premium, in the policy's currency. */
  pbs: number;
  /** What was cashed of it, in RON. */
  pbi: number;
  /** The premium at the rate of its day. */
  pbsInRon: number;
  currency: 'RON' | 'EUR';
  noInstallments: number;
  productId: number;
  clientId: number;
  assistantId: number;
  distributionChannel: DistributionChannel;
  plateNo: string | null;
  isClause: boolean;
  migrated: boolean;
  masterNote: string | null;
  /** One of its premiums waits on a deposit code: it leaves the code only with consent. */
  onDepositCode: boolean;
  /** Why it was annulled or ended. */
  endReason?: string;
};

declare module '../store' {
  interface Tables {
    policies: PolicyRecord[];
  }
}

const FIRST_ID = 20_001;
const MOST_POLICIES_A_CLIENT = 5;
const ISSUED_TODAY_PERCENT = 12;
const FIRST_YEAR = 2 * 365;

const PREMIUMS: Record<string, [number, number]> = {
  RCA: [600, 3200],
  CASCO: [1800, 9500],
  PAD: [50, 130],
  HOUSE: [150, 1400],
  TRAVEL: [40, 420],
  MALPRAXIS: [200, 2100],
};
const CHANNELS: DistributionChannel[] = ['KESTRAVA', 'KESTRAVA', 'KESTRAVA', 'MOBILE', 'PORTAL', 'MANUAL'];

const plateNo = (dice: Dice) =>
  `${dice.pick(['CJ', 'TM', 'IS', 'BV', 'SB'])}${dice.between(10, 99)}${dice.pick(['ABC', 'KRS', 'SRB', 'XYZ', 'MNO'])}`;

function statusOf(dice: Dice, issuedDaysAgo: number): PolicyStatus {
  if (issuedDaysAgo < 3 || dice.happens(85)) return 'CREATED';
  return dice.pick(['CONCILIATED', 'CONCILIATED', 'CANCELLED', 'DELETED', 'REFUNDED'] as const);
}

function newPolicy(
  { products }: Store,
  dice: Dice,
  owner: { id: number; assistantId: number },
): Omit<PolicyRecord, 'id'> {
  const product = dice.pick(products);
  const kind = product.vendorProductType;
  const issuedDaysAgo = dice.happens(ISSUED_TODAY_PERCENT) ? 0 : dice.between(1, FIRST_YEAR);
  const startsAfter = dice.between(1, 20) - issuedDaysAgo;
  const days = kind === 'TRAVEL' ? dice.between(4, 20) : kind === 'RCA' && dice.happens(40) ? 182 : 364;
  const currency = kind === 'CASCO' || kind === 'TRAVEL' ? 'EUR' : 'RON';
  const pbs = dice.between(...PREMIUMS[kind]) + dice.between(0, 99) / 100;
  const noInstallments = kind === 'CASCO' ? dice.pick([1, 2, 4]) : 1;
  const issueDate = day(
    -issuedDaysAgo,
    `${String(dice.between(8, 17)).padStart(2, '0')}:${dice.pick(['05', '20', '45'])}:00`,
  );
  const pbsInRon = round(pbs * (currency === 'EUR' ? rateOf('EUR', issueDate) : 1));
  return {
    series: dice.pick(['RO/31', 'AB', 'CC', 'TR', 'PX']),
    number: dice.digits(9),
    status: statusOf(dice, issuedDaysAgo),
    issueDate,
    createdDate: issueDate,
    startDate: day(startsAfter),
    endDate: day(startsAfter + days, '23:59:59'),
    pbs,
    pbsInRon,
    pbi: dice.happens(70) ? round(pbsInRon / noInstallments) : 0,
    currency,
    noInstallments,
    productId: product.id,
    clientId: owner.id,
    assistantId: owner.assistantId,
    distributionChannel: dice.pick(CHANNELS),
    plateNo: kind === 'RCA' || kind === 'CASCO' ? plateNo(dice) : null,
    isClause: dice.happens(3),
    migrated: dice.happens(5),
    masterNote: dice.happens(8) ? 'Clientul preferă să fie sunat după ora 17.' : null,
    onDepositCode: dice.happens(10),
  };
}

const round = (amount: number) => Math.round(amount * 100) / 100;
const rateOf = (currency: string, date: string) =>
  ratesOf(date.slice(0, 10)).find((rate) => rate.currency === currency)?.exchangeRate ?? 0;

export const seed: Seed<'policies'> = {
  policies: (store) => {
    const dice = createDice('policies');
    return store.clients
      .filter(({ isClient }) => isClient)
      .flatMap((client) =>
        Array.from({ length: dice.between(0, MOST_POLICIES_A_CLIENT) }, () => newPolicy(store, dice, client)),
      )
      .map((policy, index) => ({ id: FIRST_ID + index, ...policy }));
  },
};

/** Policies as the reports show them. */
function toRows(store: Store, policies: PolicyRecord[]) {
  const [clients, users, products] = [byId(store.clients), byId(store.users), byId(store.products)];
  return policies.map((policy) => {
    const client = clients.get(policy.clientId);
    const assistant = users.get(policy.assistantId);
    const product = products.get(policy.productId)!;
    return {
      policySeries: policy.series,
      policyNumber: policy.number,
      clientName: clientName(client ?? {}),
      clientCif: client?.cif,
      cif: client?.cif,
      clientLegalType: client?.legalType,
      insurerName: product.vendorDetails.commercialName,
      vendorId: product.vendorDetails.id,
      productName: product.productName,
      productType: product.productTypeName,
      productTypeId: product.productTypeId,
      insuranceClass: product.insuranceClass,
      assistantName: assistant?.fullName,
      raf: assistant?.raf,
      coordinatorName: users.get(assistant?.coordinatorId ?? 0)?.fullName ?? null,
      pbsRon: policy.currency === 'RON' ? policy.pbs : null,
      pbsEur: policy.currency === 'EUR' ? policy.pbs : null,
      totalInstallments: policy.noInstallments,
      platesNo: policy.plateNo,
      // Spread last: in front of so many fields it takes twenty times as long.
      ...policy,
      ...NOT_KEPT,
    };
  });
}

/** Columns that these policies leave empty. */
const NOT_KEPT = {
  vin: null,
  insurerStatus: null,
  insurerAgencyCode: null,
  insurerAgencyName: null,
  liabilityNotificationExpireDate: null,
  toBeCancelled: false,
  orderId: null,
  userBrokerBranchName: null,
  userBrokerAgencyName: null,
  userJobTitleName: null,
  userCostCenterName: null,
  userPartyFullName: null,
  userPartyCnp: null,
  userPartyCui: null,
  userPartyPhoneNo: null,
  userPartyEmail: null,
};

type PolicyRow = ReturnType<typeof toRows>[number];
const names: Names<PolicyRow> = {
  vendor_name: (row) => row.insurerName,
  'client.id': (row) => row.clientId,
  'order.id': (row) => row.orderId,
  user_cost_center_id: (row) => row.userCostCenterName,
};
const figures = {
  pbi: (row: PolicyRow) => row.pbi,
  pbsRon: (row: PolicyRow) => row.pbsRon,
  pbsEur: (row: PolicyRow) => row.pbsEur,
  totalPbsInRon: (row: PolicyRow) => row.pbsInRon,
};

/** An assistant reads his own policies, or his whole structure's; the back office all. */
function listedRows(store: Store, call: Call): PolicyRow[] {
  const all = call.office === 'BO' || call.query.searchForVisibleUsers === 'true';
  const owners = new Set((all ? visibleUsers(store, call) : [call.user]).map(({ id }) => id));
  return toRows(
    store,
    store.policies.filter(({ assistantId }) => owners.has(assistantId)),
  );
}

export const paths: Paths = ({ on, store }) => {
  on('POST', ['reportListPoliciesFO', 'reportListPoliciesBO', 'policiesSearchFO', 'policiesSearchBO'], (call) =>
    search(listedRows(store, call), call.body, names),
  );
  on(
    'POST',
    [
      'onlyPolicyReportsStatsFO',
      'onlyPolicyReportsStatsBO',
      'expiringPolicyReportsStatsFO',
      'expiringPolicyReportsStatsBO',
    ],
    (call) => stats(listedRows(store, call), call.body, figures, names),
  );

  on('POST', ['reportExpiredPoliciesFO', 'reportExpiredPoliciesBO'], (call) => {
    const expired = listedRows(store, call).filter(({ endDate }) => endDate < now());
    return search(expired, call.body, names);
  });

  const end = (call: Call<'policyId'>, status: PolicyStatus) => {
    needRight(call.user, 'BACKOFFICE_POLICIES_WRITE');
    const policy = findRow(store.policies, call.params.policyId);
    if (['DELETED', 'CANCELLED'].includes(policy.status)) refuse(400, 'KST-9999', 'Polița este deja încheiată.');
    if (policy.onDepositCode && status === 'DELETED' && call.query.confirm !== 'true') {
      refuse(409, 'KST-0023', 'One of its premiums is on a deposit code');
    }
    Object.assign(policy, { status, onDepositCode: false, endReason: String(call.body ?? '') });
  };
  on('POST', 'deletePolicyBO', (call) => end(call, 'DELETED'));
  on('POST', 'cancelPolicyBO', (call) => end(call, 'CANCELLED'));
};
