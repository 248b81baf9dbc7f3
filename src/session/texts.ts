const TEXTS = {
  login: {
    auth: 'Autentificare',
    authButton: 'Intră în cont',
    validateEmailRequired: 'Email-ul este obligatoriu!',
    validatePasswordRequired: 'Parola este obligatorie!',
    codeVerifyTitle: 'Verificarea codului',
    codeVerifyDescription: 'Te rugăm să introduci codul primit pe adresa de email.',
    newFirstPassword:
      'Contul tău a fost creat de către un administrator. Te rugăm să alegi altă parolă urmând instrucțiunile din formular.',
  },
  common: { confirm: 'Confirmă' },
} as const;

type Texts = typeof TEXTS;
type TextKey = { [Space in keyof Texts]: `${Space}:${Extract<keyof Texts[Space], string>}` }[keyof Texts];

/** Returns text for the sign-in screens. Keys look like "login:auth". */
export function text(key: TextKey): string {
  const [space, name] = key.split(':');
  return (TEXTS as Record<string, Record<string, string>>)[space][name];
}
