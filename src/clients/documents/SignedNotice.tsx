import { KsAlert } from '@/components/KsAlert';

interface Props {
  color: 'yellow' | 'orange';
  /** What tells whether the documents are signed by now. */
  button: string;
  onClose: () => void;
}

/** Stands once a signing link was made. */
export const SignedNotice = ({ color, button, onClose }: Props) => (
  <KsAlert
    color={color}
    icon="alert"
    title="Atentie!"
    message={`După ce primiți confirmarea semnării, folositi butonul "${button}" pentru a verifica statusul documentelor`}
    onClose={onClose}
  />
);
