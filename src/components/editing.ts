import { Platform } from 'react-native';

/**
 * A numeric field keeps what is typed until editing ends. On a phone a press on a button doesn't end editing, so every
 * press first asks here for the number still held.
 */
type HandOver = () => { corrected: boolean };

let held: HandOver | undefined;
let correctedByThisTouch = false;

if (Platform.OS === 'web') {
  // In a browser the field loses the focus between the touch and the press.
  for (const start of ['pointerdown', 'keydown']) {
    document.addEventListener(start, () => (correctedByThisTouch = false), true);
  }
}

export function holdEdit(handOver: HandOver): void {
  held = handOver;
}

/** The field has ended editing by itself. */
export function releaseEdit(handOver: HandOver, corrected: boolean): void {
  if (held === handOver) held = undefined;
  if (Platform.OS === 'web' && corrected) correctedByThisTouch = true;
}

/**
 * Ends the editing under way: "nothing" was held, the number was "given", or a bound "corrected" it. After a correction
 * the caller stops: the user hasn't seen the number yet.
 */
export function endEditing(): 'nothing' | 'given' | 'corrected' {
  const handOver = held;
  held = undefined;
  if (handOver) return handOver().corrected ? 'corrected' : 'given';
  if (!correctedByThisTouch) return 'nothing';
  correctedByThisTouch = false;
  return 'corrected';
}
