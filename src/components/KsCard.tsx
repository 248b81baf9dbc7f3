import { type ComponentType, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { corner, space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { ActionIcon, type ActionIconProps } from './ActionIcon';
import { ActionMenu } from './ActionMenu';
import type { MenuAction } from './KsMenu';

type Props = Omit<ViewProps, 'style'> & {
  children?: ReactNode;
  /** The style of the card's body, which contains `children`. */
  style?: StyleProp<ViewStyle>;
  /** The style of the whole card. */
  containerStyle?: StyleProp<ViewStyle>;
  /** Rendered above the body, without padding. */
  Header?: ComponentType;
  /** Rendered below the body. The user shows and hides it with a chevron. */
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
  const hasActions = !!expandedComponent || menuActions.length > 0 || !!inlineActions;
  const paper = { backgroundColor: colors.background, borderColor: colors.lightGray };
  return (
    <View {...props} style={[styles.card, paper, containerStyle]}>
      {Header && <Header />}
      <View style={[styles.body, style]}>
        {children}
        {hasActions && (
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
        )}
      </View>
      {expanded && expandedComponent && <View style={styles.expanded}>{expandedComponent}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: corner, borderWidth: 1 },
  body: { padding: space.normal, gap: space.normal },
  actions: { flexDirection: 'row', alignItems: 'center', gap: space.tight },
  expanded: { paddingHorizontal: space.normal, paddingBottom: space.normal },
});
