import { act, render } from '@testing-library/react-native';
import { FOReports } from './catalogue';
import { ReportsProvider, useReports } from './ReportsProvider';

test('a report that is asked for twice opens again, whatever was chosen in between', () => {
  let reports: ReturnType<typeof useReports> | undefined;
  const Seen = () => {
    reports = useReports();
    return null;
  };
  const preset = { selectedReport: { value: 'companyClients' } } as const;
  const screen = (request: object) => (
    <ReportsProvider initialReportProviderState={preset} request={request}>
      <Seen />
    </ReportsProvider>
  );
  const { rerender } = render(screen({}));
  expect(reports?.selectedReport?.value).toBe('companyClients');
  const [clients] = FOReports((word) => word).filter(({ value }) => value === 'clients');
  act(() => reports?.setState({ selectedReport: clients }));
  expect(reports?.selectedReport?.value).toBe('clients');
  rerender(screen({}));
  expect(reports?.selectedReport?.value).toBe('companyClients');
});
