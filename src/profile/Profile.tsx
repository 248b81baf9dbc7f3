import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { usePageInset } from '@/components/inset';
import { KsAlert } from '@/components/KsAlert';
import { KsButton } from '@/components/KsButton';
import { KsDivider } from '@/components/KsDivider';
import { KsText } from '@/components/KsText';
import { useStatusBarColors } from '@/components/useStatusBarColors';
import { rereadUser } from '@/session/cache';
import { useCognito } from '@/session/cognito';
import { usePlatform } from '@/session/platform';
import { useUserDetails } from '@/session/user';
import { useVersion } from '@/session/version';
import { space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { ProfileHeader } from './ProfileHeader';
import { ProfileMoney } from './ProfileMoney';
import { ProfileSections } from './ProfileSections';

export default function Profile() {
  useStatusBarColors('PRIMARY');
  // The bank and the back office move his money, and may block him, while the app is open.
  useFocusEffect(useCallback(() => void rereadUser(), []));
  const { background } = useColors();
  const { logOut } = useCognito();
  const { currentVersion } = useVersion();
  const paddingHorizontal = usePageInset();
  return (
    <ScrollView style={{ backgroundColor: background }}>
      <ProfileHeader overlap={OVERLAP} />
      <View style={[styles.cards, { paddingHorizontal }]}>
        <ProfileMoney />
        <BlockedNotice />
        <ProfileSections />
        <KsDivider text={`Versiunea ${currentVersion}`} />
        <KsButton color="red" onPress={logOut}>
          Logout
        </KsButton>
      </View>
    </ScrollView>
  );
}

/** Only the front office stops the work of a blocked account. */
function BlockedNotice() {
  const { platform } = usePlatform();
  const { blocked, reason } = useUserDetails().currentUser ?? {};
  if (!blocked || platform !== 'FO') return null;
  return (
    <KsAlert icon="block-helper" title="Cont blocat">
      <KsText>
        Contul dumneavoastra este blocat.{' '}
        {reason && (
          <KsText color="red" fw="bold">
            Motiv: {reason}
          </KsText>
        )}
      </KsText>
    </KsAlert>
  );
}

/** How far the cards lie over the coloured band. */
const OVERLAP = 55;

const styles = StyleSheet.create({
  cards: {
    gap: space.normal,
    marginTop: -OVERLAP,
    paddingBottom: space.section,
  },
});
