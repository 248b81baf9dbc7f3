import { gather } from './gatheredFiles';

const file = (name: string) => ({ uri: `file:///${name}`, name, type: 'application/pdf' });
const [a, b, c] = ['a', 'b', 'c'].map(file);

test('a file that waits or was just sent is ignored', () => {
  expect(gather({ chosen: [a], uploaded: [b] }, [a, b, c, c])).toEqual({
    files: { chosen: [a, c], uploaded: [b] },
    ignored: 3,
  });
});
