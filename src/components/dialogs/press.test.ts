import { factsOf } from '@/session/facts';
import type { Ask } from './ask';
import { type Action, action, type Desk, left, press, some, type Voice } from './press';

type Row = { id: number };
const rows: Row[] = [{ id: 7 }];
const done = { title: 'Succes', text: 'Datele au fost actualizate!' };

/** Answers the questions in their order, and writes down all that the user is told. */
function stage(answers: unknown[] = [], reload: () => unknown = () => {}) {
  const said: string[] = [];
  const ask = new Proxy({} as Ask, {
    get: (_, kind: string) => async () => {
      said.push(kind);
      return answers.shift();
    },
  });
  const desk = {
    ...factsOf({ platform: 'BO', getEnvVar: () => undefined, getTranslation: (word) => word }),
    ask,
  } as Desk;
  const voice: Voice = {
    toast: ({ title }) => said.push(title),
    wait: (text) => {
      said.push(text);
      return () => said.push('ready');
    },
    refuse: (error) => said.push(`refused ${(error as { code: string }).code}`),
    codeOf: (error) => (error as { code: string }).code,
    reload: () => {
      said.push('reload');
      return reload();
    },
  };
  return { said, run: (one: Action<Row>, on = rows, answer?: unknown) => press(one, on, desk, voice, answer) };
}

/** A request that is refused with these codes, one a call, and then goes through. */
function settling(...codes: string[]) {
  const sent: (boolean | undefined)[] = [];
  const settle = action<Row, string>({
    title: 'Salvează',
    icon: 'check',
    run: (_, _answer, _desk, confirm) => {
      sent.push(confirm);
      const code = codes.shift();
      if (code) throw { code };
    },
    consent: { 'KST-0020': ({ ask }) => ask.choice({ choices: [] }) as Promise<boolean | undefined> },
    done,
  });
  return { sent, settle };
}

test.each([true, false])('a consent of %p repeats the request with it', async (credit) => {
  const { sent, settle } = settling('KST-0020');
  const { said, run } = stage([credit]);
  expect(await run(settle, rows, 'form')).toBe(true);
  expect([sent, said]).toStrictEqual([
    [undefined, credit],
    ['choice', 'Succes', 'reload'],
  ]);
});

test('who leaves the consent is told nothing, and nothing is repeated', async () => {
  const { sent, settle } = settling('KST-0020');
  const { said, run } = stage([undefined]);
  expect(await run(settle)).toBe(false);
  expect([sent, said]).toStrictEqual([[undefined], ['choice']]);
});

test('the same refusal after its own consent is an error', async () => {
  const { settle } = settling('KST-0020', 'KST-0020');
  const { said, run } = stage([false, false]);
  expect(await run(settle)).toBe(false);
  expect(said).toStrictEqual(['choice', 'refused KST-0020']);
});

test('null is an answer, undefined ends the action', async () => {
  const given: unknown[] = [];
  const delay = action<Row, string | null>({
    title: 'Amână',
    icon: 'calendar-edit',
    ask: (_, { ask }) => ask.date({ optional: true }),
    run: (_, until) => given.push(until),
  });
  const { run } = stage([null, undefined]);
  expect([await run(delay), await run(delay)]).toStrictEqual([true, false]);
  expect(given).toStrictEqual([null]);
});

test('the first broken check speaks, and nothing is asked', async () => {
  const { said, run } = stage();
  const pay: Action<Row> = {
    title: 'Plătește',
    icon: 'cash',
    checks: [some('Selecție invalidă', 'Alege o rată.')],
    ask: (_, { ask }) => ask.confirm({}),
  };
  expect(await run(pay, [])).toBe(false);
  expect(said).toStrictEqual(['Selecție invalidă']);
});

test('a second press waits for the end of the first', async () => {
  let calls = 0;
  const once: Action<Row> = { title: 'Trimite', icon: 'send', run: async () => ++calls };
  const { run } = stage();
  expect(await Promise.all([run(once), run(once)])).toStrictEqual([true, false]);
  expect(await run(once)).toBe(true);
  expect(calls).toBe(2);
});

test('the waiting message ends before anything else is said', async () => {
  const { said, run } = stage();
  await run({ title: 'Anulează', icon: 'close', wait: 'Așteaptă', run: () => {}, done });
  expect(said).toStrictEqual(['Așteaptă', 'ready', 'Succes', 'reload']);
});

test('leaving halfway is silent, and a list that fails to reload makes no failure of what was done', async () => {
  const leave: Action<Row> = { title: 'Anulează', icon: 'close', run: () => Promise.reject(left) };
  const broken = stage([], () => Promise.reject(new Error('offline')));
  expect([await broken.run(leave), broken.said]).toStrictEqual([false, []]);
  expect(await broken.run({ title: 'Anulează', icon: 'close', done })).toBe(true);
  expect(broken.said).toStrictEqual(['Succes', 'reload']);
});
