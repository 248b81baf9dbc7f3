import { type ComponentType, type ReactNode, useRef, useState } from 'react';
import {
  type GestureResponderEvent,
  type StyleProp,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { corner, space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { ActionIcon, type ActionIconProps } from './ActionIcon';
import { type IconName, KsIcon } from './KsIcon';
import { KsPopup } from './KsPopup';
import { KsText } from './KsText';
import { KsTouchableOpacity } from './KsTouchableOpacity';

export type MenuAction = {
  title: string;
  leadingIcon?: IconName;
  disabled?: boolean;
  onPress?: (event: GestureResponderEvent) => unknown;
};

type Props = Omit<ViewProps, 'style'> & {
  children?: ReactNode;
  /** The body's style. */
  style?: StyleProp<ViewStyle>;
  /** The card's own style. */
  containerStyle?: StyleProp<ViewStyle>;
  /** Drawn over the body, from edge to edge. */
  Header?: ComponentType;
  /** Opened and closed by a chevron. */
  expandedComponent?: ReactNode;
  expandIconProps?: Partial<ActionIconProps>;
  menuActions?: MenuAction[];
  isLoadingMenuActions?: boolean;
  inlineActions?: ReactNode;
};

export function KsCard({
  children,
  style,
  containerStyle,
  Header,
  expandedComponent,
  expandIconProps,
  menuActions = [],
  isLoadingMenuActions = false,
  inlineActions,
  ...props
}: Props) {
  const colors = useColors();
  const [expanded, setExpanded] = useState(false);
  const paper = { backgroundColor: colors.background, borderColor: colors.lightGray };
  return (
    <View {...props} style={[styles.card, paper, containerStyle]}>
      {Header && <Header />}
      <View style={[styles.body, style]}>
        {children}
        <View style={styles.actions}>
          {expandedComponent && (
            <ActionIcon
              name={expanded ? 'chevron-up' : 'chevron-down'}
              expanded={expanded}
              onPress={() => setExpanded(!expanded)}
              {...expandIconProps}
            />
          )}
          {menuActions.length > 0 && <ActionMenu actions={menuActions} loading={isLoadingMenuActions} />}
          {inlineActions}
        </View>
      </View>
      {expanded && expandedComponent && <View style={styles.expanded}>{expandedComponent}</View>}
    </View>
  );
}

const MENU_WIDTH = 260;
const MENU_ITEM_HEIGHT = 48;

function ActionMenu({ actions, loading }: { actions: MenuAction[]; loading: boolean }) {
  const anchor = useRef<View>(null);
  const [opened, setOpened] = useState(false);
  const press = (event: GestureResponderEvent, action: MenuAction) => {
    setOpened(false);
    return action.onPress?.(event);
  };
  return (
    <View ref={anchor}>
      <ActionIcon name="dots-vertical" loading={loading} expanded={opened} onPress={() => setOpened(true)} />
      <KsPopup
        anchor={anchor}
        visible={opened}
        onDismiss={() => setOpened(false)}
        width={MENU_WIDTH}
        height={actions.length * MENU_ITEM_HEIGHT}
      >
        {actions.map((action) => (
          <MenuItem key={action.title} {...action} onPress={(event) => press(event, action)} />
        ))}
      </KsPopup>
    </View>
  );
}

function MenuItem({ title, leadingIcon, disabled, onPress }: MenuAction) {
  return (
    <KsTouchableOpacity role="menuitem" disabled={disabled} activeOpacity={0.4} onPress={onPress} style={styles.item}>
      {leadingIcon && <KsIcon name={leadingIcon} />}
      <KsText variant="bodyLarge" selectable={false} numberOfLines={2} style={styles.itemText}>
        {title}
      </KsText>
    </KsTouchableOpacity>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: corner, borderWidth: 1 },
  body: { padding: space.normal },
  actions: { flexDirection: 'row', alignItems: 'center', gap: space.tight },
  expanded: { paddingHorizontal: space.normal, paddingBottom: space.normal },
  item: {
    height: MENU_ITEM_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.normal,
    paddingHorizontal: space.wide,
  },
  itemText: { flexShrink: 1 },
});
