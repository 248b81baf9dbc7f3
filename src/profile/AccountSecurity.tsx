import { KsAlert } from '@/components/KsAlert';
import { KsCard } from '@/components/KsCard';
import { KsScrollView } from '@/components/KsScrollView';
import { KsSection } from '@/components/KsSection';
import { ChangePasswordForm } from './ChangePasswordForm';
import { dayPhrase, useResetPasswordDaysRemaining } from './passwordExpiry';

export function AccountSecurity() {
  const { daysRemaining: days = Number.NaN } = useResetPasswordDaysRemaining();
  return (
    <KsScrollView>
      <KsCard>
        <KsSection title="Schimbă parola" icon="account-key">
          {days >= 0 && (
            <KsAlert
              title="Atentie"
              icon="information-outline"
              color={days === 1 ? 'red' : 'orange'}
              message={`Parola curentă expiră ${dayPhrase(days)}`}
            />
          )}
          <ChangePasswordForm />
        </KsSection>
      </KsCard>
    </KsScrollView>
  );
}
