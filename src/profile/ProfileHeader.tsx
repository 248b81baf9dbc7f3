import { StyleSheet, View } from 'react-native';
import { getNameInitials } from '@/api/values';
import { usePageInset } from '@/components/inset';
import { KsText } from '@/components/KsText';
import { useUserDetails } from '@/session/user';
import { pill, space } from '@/theme/space';
import { useColors } from '@/theme/theme';

/** The cards below the header cover its lowest `overlap` pixels. */
export function ProfileHeader({ overlap }: { overlap: number }) {
  const { primary, surface } = useColors();
  const paddingHorizontal = usePageInset();
  const { fullName, email, raf } = useUserDetails().currentUser ?? {};
  return (
    <View
      style={[
        styles.band,
        {
          backgroundColor: primary,
          paddingBottom: overlap + space.section,
          paddingHorizontal,
        },
      ]}
    >
      <View style={[styles.badge, { borderColor: surface }]} aria-hidden>
        <KsText variant="titleLarge" fw="bold" color="surface" selectable={false}>
          {getNameInitials(fullName)}
        </KsText>
      </View>
      <View style={styles.texts}>
        <KsText variant="titleMedium" fw="bold" color="surface" role="heading">
          {fullName || '-'}
        </KsText>
        <KsText color="surface">{email}</KsText>
        {raf && (
          <KsText variant="labelSmall" color="surface">
            {raf}
          </KsText>
        )}
      </View>
    </View>
  );
}

const BADGE_SIZE = 60;

const styles = StyleSheet.create({
  band: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.wide,
    paddingTop: space.section,
  },
  badge: {
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    borderRadius: pill,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1 },
});
