import { answerWith, sent } from '@/api/fakeNetwork';
import { CNP, ion } from '../samples';
import { readsOf } from './finderReads';

test.each([
  ['FO', 'GET /users/-/clients/cnp-cui-search/1630615123457?behalfAssistantId=9'],
  ['BO', 'GET /users/-/bo/clients/cnp-cui-search/1630615123457?assistantId=9'],
] as const)('in %s only 404 means that there is nobody', async (platform, request) => {
  const read = readsOf(() => platform);
  answerWith(() => ({ data: ion }));
  expect(await read.own(CNP, 9)).toEqual(ion);
  expect(sent).toEqual([request]);
  answerWith(() => ({ status: 404 }));
  expect(await read.own(CNP, 9)).toBeUndefined();
  for (const status of [403, 500]) {
    answerWith(() => ({ status }));
    await expect(read.own(CNP, 9)).rejects.toThrow(String(status));
  }
});
