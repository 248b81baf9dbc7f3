import { gather } from './gatheredFiles';

let copies = 0;
/** Each pick makes a copy, with an address of its own. */
const file = (name: string) => ({ uri: `file:///${copies++}`, name, type: 'application/pdf', mark: name });
const [a, b, c] = ['a', 'b', 'c'].map(file);

test('a file that waits or was just sent is ignored', () => {
  expect(gather({ chosen: [a], uploaded: [b] }, [file('a'), file('b'), c, file('c')])).toEqual({
    files: { chosen: [a, c], uploaded: [b] },
    ignored: 3,
  });
});
