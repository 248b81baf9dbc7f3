import { KsAlert } from '@/components/KsAlert';
import { KsButton } from '@/components/KsButton';
import { showAlert } from '@/platform/alert';
import type { ColorKey } from '@/theme/themes';
import { withoutCode } from './orders';

const LONGEST = 80;

interface Props {
  message?: string;
  color?: ColorKey;
  /** Whose message it is: seen beside it, and said with it. */
  insurer: string;
}

/** What the insurer says of its offer. A long message shows its beginning, and all of it on a press. */
export function InsurerMessage({ message, color = 'red', insurer }: Props) {
  const text = withoutCode(message);
  if (!text) return null;
  const isLong = text.length > LONGEST;
  return (
    <KsAlert
      color={color}
      icon="alert-outline"
      title="Atentie!"
      message={isLong ? `${text.slice(0, LONGEST - 1)}...` : text}
      spoken={`${insurer}: ${text}`}
    >
      {isLong && (
        <KsButton mode="text" icon="eye" color={color} onPress={() => showAlert('Atenție!', text)}>
          Vezi mesajul
        </KsButton>
      )}
    </KsAlert>
  );
}
