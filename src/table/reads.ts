import { reportService } from '@/api/services/report';
import type { Grid } from './grid';
import type { Figures } from './statistics';

/**
 * The rows and totals of a report that the backend knows by name, counted by its totals. In the front office both say
 * whose data are meant, the user's own or his structure's.
 */
export const readsOf = <R>(
  name: 'policies' | 'expiringPolicies' | 'policyInstallments',
  figures: Figures,
): Pick<Grid<R>, 'rows' | 'params' | 'stats'> => ({
  rows: {
    FO: (search, searchForVisibleUsers) =>
      reportService.getReportData(`${name}FO`, search, { params: { searchForVisibleUsers } }),
    BO: (search) => reportService.getReportData(`${name}BO`, search),
  },
  params: ({ platform, on }) => (platform === 'FO' ? { searchForVisibleUsers: !!on.structure } : {}),
  stats: {
    figures,
    report: name,
    total: true,
    read: {
      FO: (question, searchForVisibleUsers) =>
        reportService.getReportStats(`${name}FO`, question, { params: { searchForVisibleUsers } }),
      BO: (question) => reportService.getReportStats(`${name}BO`, question),
    },
  },
});
