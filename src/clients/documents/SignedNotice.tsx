import { KsAlert } from '@/components/KsAlert';

/** Stands once a signing link was made. */
export const SignedNotice = ({ onClose }: { onClose: () => void }) => (
  <KsAlert
    color="yellow"
    icon="alert"
    title="Atentie!"
    message='După ce primiți confirmarea semnării, folositi butonul "Actualizează status documente" pentru a verifica statusul documentelor'
    onClose={onClose}
  />
);
