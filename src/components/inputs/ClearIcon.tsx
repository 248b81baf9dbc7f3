import { ActionIcon } from '../ActionIcon';
import { FIELD_ICON_SIZE } from './InputLayout';

/** Empties a field. */
export const ClearIcon = ({ onPress }: { onPress: () => unknown }) => (
  <ActionIcon name="trash-can" color="red" size={FIELD_ICON_SIZE} onPress={onPress} />
);
