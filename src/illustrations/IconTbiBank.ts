import { picture } from './picture';
import { circle, line, path, rect, ring } from './shapes';

const ORANGE = '#f60';
const BLACK = '#0d0d0d';

export const IconTbiBank = picture({
  box: [317.2, 143.3],
  size: [100, 50],
  shapes: [
    rect(BLACK, 4, 9, 125, 125, 38),
    line(ORANGE, 10, [36, 48], [36, 84], [43, 91], [49, 91]),
    line(ORANGE, 10, [27, 62], [48, 62]),
    line(ORANGE, 10, [63, 43], [63, 90]),
    ring(ORANGE, 76, 77, 18, 10),
    line(ORANGE, 10, [106, 62], [106, 91]),
    circle(ORANGE, 106, 46, 6),

    line(BLACK, 10, [147, 43], [147, 90]),
    ring(BLACK, 160, 77, 18, 10),
    ring(BLACK, 203, 77, 18, 10),
    line(BLACK, 10, [216, 64], [216, 90]),
    line(BLACK, 10, [234, 64], [234, 90]),
    path(BLACK, 'M229 74A17 16 0 0 1 263 74V90A5 5 0 0 1 253 90V74A7 7 0 0 0 239 74Z'),
    line(BLACK, 10, [276, 43], [276, 90]),
    line(BLACK, 10, [298, 64], [279, 77], [299, 90]),
  ],
});
