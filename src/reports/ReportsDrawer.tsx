import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, Platform, Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { KsIcon } from '@/components/KsIcon';
import { KsText } from '@/components/KsText';
import { KsTouchableOpacity } from '@/components/KsTouchableOpacity';
import { KsDrawerLayout } from '@/components/Layout';
import { useTakenFocus } from '@/components/useTakenFocus';
import { onBack } from '@/platform/back';
import { corner, space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import type { ReportEntry } from './catalogue';

type Props = {
  visible: boolean;
  close: () => void;
  selectedReport?: Pick<ReportEntry, 'value'>;
  onSelectItem: (entry: ReportEntry) => void;
  userAllowedReports: ReportEntry[];
};

/** How much of the window it leaves free. */
const SHARE = 1.25;
const SLIDE = 200;

export function ReportsDrawer({ visible, close, userAllowedReports, ...row }: Props) {
  const width = useWindowDimensions().width / SHARE;
  const { shown, place } = useSlide(visible);
  const panel = useTakenFocus(visible);
  // It stays open while another tab is in front, and the back key is that tab's then.
  useBackKey(useIsFocused() && visible, close);
  if (!shown) return null;
  return (
    <View style={StyleSheet.absoluteFill}>
      <Pressable aria-label="Închide lista de rapoarte" style={styles.shade} onPress={close} />
      <Animated.View
        ref={panel}
        tabIndex={-1}
        role="menu"
        style={[styles.panel, { width, transform: [{ translateX: Animated.multiply(place, width) }] }]}
      >
        <KsDrawerLayout>
          <ScrollView showsVerticalScrollIndicator={false}>
            <KsText variant="titleLarge" fw="bold" role="heading" style={styles.heading}>
              Rapoarte
            </KsText>
            {userAllowedReports.map((entry) => (
              <ReportsDrawerItem key={entry.value} item={entry} {...row} />
            ))}
          </ScrollView>
        </KsDrawerLayout>
      </Animated.View>
    </View>
  );
}

/** From -1, out of sight on the left, to 0. */
function useSlide(visible: boolean) {
  const [place] = useState(() => new Animated.Value(-1));
  const [moved, setMoved] = useState(false);
  useEffect(() => {
    if (visible) setMoved(true);
    const slide = { toValue: visible ? 0 : -1, duration: SLIDE, useNativeDriver: Platform.OS !== 'web' };
    Animated.timing(place, slide).start(({ finished }) => finished && !visible && setMoved(false));
  }, [visible, place]);
  return { shown: visible || moved, place };
}

function useBackKey(listens: boolean, close: () => void): void {
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!listens) return;
    return onBack(() => {
      closeNow();
      return true;
    }, 'dialog');
  }, [listens]);
}

type ItemProps = Pick<Props, 'selectedReport' | 'onSelectItem'> & { item: ReportEntry };

function ReportsDrawerItem({ item, selectedReport, onSelectItem }: ItemProps) {
  const colors = useColors();
  const { value, label, icon, disabled, childrens = [] } = item;
  const isSelected = value === selectedReport?.value;
  return (
    <>
      <KsTouchableOpacity
        role="menuitem"
        aria-selected={isSelected}
        activeOpacity={0.3}
        onPress={disabled ? undefined : () => onSelectItem(item)}
        style={[styles.item, isSelected && { backgroundColor: colors.primaryContainer }]}
      >
        <KsIcon name={icon} color={isSelected ? 'primary' : 'outline'} />
        <KsText
          color={isSelected ? 'primary' : 'onBackground'}
          fw={isSelected ? '600' : 'normal'}
          selectable={false}
          style={styles.label}
        >
          {label}
        </KsText>
      </KsTouchableOpacity>
      {childrens.length > 0 && (
        <View style={[styles.children, { borderLeftColor: colors.lightGray }]}>
          {childrens.map((child) => (
            <ReportsDrawerItem key={child.value} item={child} {...{ selectedReport, onSelectItem }} />
          ))}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  shade: { ...StyleSheet.absoluteFill, backgroundColor: '#00000060' },
  panel: { position: 'absolute', top: 0, bottom: 0, left: 0, outlineWidth: 0 },
  heading: { paddingVertical: space.wide },
  item: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.normal,
    borderRadius: corner,
    paddingHorizontal: space.normal,
  },
  label: { flexShrink: 1 },
  children: { marginLeft: space.section, paddingLeft: space.tight, borderLeftWidth: 1 },
});
