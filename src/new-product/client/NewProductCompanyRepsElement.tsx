import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { ClientResponse, CompanyRep } from '@/api/records/clients';
import { clientService } from '@/api/services/client';
import { ClientRepresentativeForm } from '@/clients/representatives/ClientRepresentativeForm';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { FailedRead } from '@/table/EmptyState';
import type { CardProps } from '../frame/kinds';
import { useSale, useSelling } from '../frame/selling';

/** Who acts for a company or a minor. The backend's list is read whenever the card is shown. */
export function NewProductCompanyRepsElement({ enter }: CardProps) {
  const client = useSale((c) => c.client);
  return client ? <Representatives key={client.id} client={client} enter={enter} /> : null;
}

function Representatives({ client, enter }: { client: ClientResponse; enter: CardProps['enter'] }) {
  const sale = useSelling();
  const { platform, reps, isInEditState, assistantId, legalType } = useSale(({ platform, shared, sale }) => ({
    platform,
    reps: shared.companyReps,
    isInEditState: !!shared.client?.isInEditState,
    assistantId: sale.selectedUser?.id,
    legalType: sale.selectedPersonType,
  }));
  const { data, isFetching, isError, refetch } = useQuery({
    queryKey: ['company-reps', client.id],
    queryFn: () =>
      platform === 'FO' ? clientService.getCompanyRepsFO(client.id) : clientService.getCompanyRepsBO(client.id),
  });
  useEffect(() => {
    if (data && !isFetching) sale.put('shared', { companyReps: data });
  }, [sale, data, isFetching]);

  const change = (companyReps: CompanyRep[]) => {
    const status = companyReps.length ? 'ACTIVE' : 'REPRESENTATIVE_REQUIRED';
    enter('shared', { companyReps, client: { value: { ...client, status }, isInEditState } });
  };
  if (isFetching) return <KsActivityIndicator />;
  if (isError) return <FailedRead retry={refetch} />;
  return (
    <ClientRepresentativeForm
      clientId={client.id}
      initialValues={reps}
      onChange={change}
      suggestionInfo={{ phone: client.phoneNumber, email: client.email }}
      behalfAssistantId={assistantId}
      legalType={legalType}
    />
  );
}
