import type { RefObject } from 'react';
import { ScrollView, StyleSheet, type View } from 'react-native';
import { space } from '@/theme/space';
import { KsDivider } from '../KsDivider';
import { KsPopup } from '../KsPopup';
import { KsText } from '../KsText';
import { KsTouchableOpacity } from '../KsTouchableOpacity';
import type { Suggestion } from './suggestions';

type Props = {
  anchor: RefObject<View | null>;
  visible: boolean;
  suggestions: Suggestion[];
  onChoose: (suggestion: Suggestion) => void;
  onDismiss: () => void;
};

const ROW_HEIGHT = 62;
const MAX_HEIGHT = 300;

export function SuggestionMenu({ anchor, visible, suggestions, onChoose, onDismiss }: Props) {
  return (
    <KsPopup
      anchor={anchor}
      visible={visible}
      onDismiss={onDismiss}
      takesFocus={false}
      height={Math.min(suggestions.length * ROW_HEIGHT, MAX_HEIGHT)}
    >
      <ScrollView role="menu" keyboardShouldPersistTaps="handled" contentContainerStyle={styles.list}>
        {suggestions.map((suggestion, index) => (
          <KsTouchableOpacity
            key={suggestion.id}
            role="menuitem"
            activeOpacity={0.4}
            onPress={() => onChoose(suggestion)}
          >
            <KsText variant="titleSmall" fw="bold" numberOfLines={1}>
              {suggestion.label}
            </KsText>
            {suggestion.description && (
              <KsText variant="labelMedium" color="outline" numberOfLines={1}>
                {suggestion.description}
              </KsText>
            )}
            {index < suggestions.length - 1 && <KsDivider marginVertical={space.tight} />}
          </KsTouchableOpacity>
        ))}
      </ScrollView>
    </KsPopup>
  );
}

const styles = StyleSheet.create({ list: { padding: space.normal } });
