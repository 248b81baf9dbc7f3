// A page that shows all simulated emails and the codes of the users' authenticator apps.
// For scripts, /practice/accounts, /practice/mail?to=EMAIL and /practice/authenticator?email=EMAIL return JSON.
import { type Brokerage, type Pages, Redirect } from '../domain';
import { type Html, html } from '../html';
import { layout } from '../layout';
import { PoolRefusal } from '../pool/refusal';
import { refuse } from '../refuse';
import type { Seed } from '../store';

export type Letter = { to: string; subject: string; sentAt: Date; code?: string; link?: string; linkText?: string };

declare module '../store' {
  interface Tables {
    letters: Letter[];
  }
}

export const seed: Seed<'letters'> = { letters: () => [] };

function lettersOf({ store, pool }: Brokerage, to?: string): Letter[] {
  const codes = pool.outbox.map(({ kind, code, ...letter }): Letter => {
    if (kind === 'sign-in') return { ...letter, code, subject: 'Codul tău de autentificare' };
    const link = `/practice/password?${new URLSearchParams({ email: letter.to, code })}`;
    return { ...letter, code, subject: 'Resetarea parolei', link, linkText: 'Alege o parolă nouă' };
  });
  return [...codes, ...store.letters]
    .filter((letter) => !to || letter.to.toLowerCase() === to.toLowerCase())
    .sort((one, other) => other.sentAt.getTime() - one.sentAt.getTime());
}

const letterView = ({ to, subject, sentAt, code, link, linkText }: Letter) => html`
  <section>
    <div class="row"><h2>${subject}</h2><small>${sentAt.toLocaleTimeString('ro')}</small></div>
    <p class="muted breaks">${to}</p>
    ${code && html`<p class="code">${code}</p>`}
    ${link && html`<a class="button" href="${link}">${linkText}</a>`}
  </section>
`;

function passwordPage(email: string, code: string, message?: Html): Html {
  return layout(
    'Parolă nouă',
    html`
      <h1>Parolă nouă</h1>
      <p class="muted breaks">${email}</p>
      <section>
        ${message}
        <form method="post" action="/practice/password">
          <input type="hidden" name="email" value="${email}" />
          <input type="hidden" name="code" value="${code}" />
          <label>Parola nouă <input type="password" name="password" autocomplete="new-password" required autofocus /></label>
          <button>Salvează parola</button>
        </form>
      </section>
    `,
  );
}

const REASONS: Record<string, string> = {
  InvalidPasswordException: 'Parola are cel puțin 8 caractere, cu litere mari, litere mici și cifre.',
  CodeMismatchException: 'Linkul nu mai e bun. Folosește-l pe cel din ultimul mesaj.',
  ExpiredCodeException: 'Linkul a fost deja folosit. Cere altul din aplicație.',
};

export const pages: Pages = ({ page, ...brokerage }) => {
  const { store, pool } = brokerage;
  const authenticatorCode = (email: string) => {
    const key = pool.findUser(email)?.totp;
    return key && pool.totp(key);
  };

  page('GET', '/practice/post', () => {
    const letters = lettersOf(brokerage);
    const empty = html`<section><p>Niciun mesaj. Codurile apar aici în clipa în care aplicația le cere.</p></section>`;
    const codes = store.accounts.map(({ email }) => [email, authenticatorCode(email)]).filter(([, code]) => code);
    return layout(
      'Cutia poștală',
      html`
        <h1>Cutia poștală</h1>
        <p class="muted">Mesajele tuturor conturilor, cel mai nou întâi</p>
        ${letters.length ? letters.map(letterView) : empty}
        <section>
          <h2>Aplicația de autentificare</h2>
          ${codes.map(([email, code]) => html`<div class="row"><small>${email}</small><b>${code}</b></div>`)}
        </section>
      `,
      { here: '/practice/post', reload: 5 },
    );
  });

  page('GET', '/practice/accounts', () =>
    store.accounts.map(({ email, password, office, note }) => ({ email, password, office, note })),
  );
  page('GET', '/practice/mail', ({ query }) => {
    const letters = lettersOf(brokerage, query.to);
    return { ...letters[0], code: letters.find(({ code }) => code)?.code };
  });
  page('GET', '/practice/authenticator', ({ query }) => ({ code: authenticatorCode(query.email ?? '') }));

  page('GET', '/practice/password', ({ query }) => passwordPage(query.email ?? '', query.code ?? ''));
  page('POST', '/practice/password', ({ body }) => {
    if (!(body instanceof FormData)) refuse(400, 'KST-0000', 'The form is missing');
    const [email, code, password] = ['email', 'code', 'password'].map((name) => String(body.get(name) ?? ''));
    try {
      pool.resetPassword(email, code, password);
    } catch (error) {
      if (!(error instanceof PoolRefusal)) throw error;
      return passwordPage(email, code, html`<p class="bad" role="alert">${REASONS[error.code] ?? error.message}</p>`);
    }
    return new Redirect('/practice/password/saved');
  });
  page('GET', '/practice/password/saved', () =>
    layout(
      'Parolă nouă',
      html`<h1>Parola a fost schimbată</h1><p>Te poți autentifica în aplicație cu parola nouă.</p>`,
    ),
  );
};
