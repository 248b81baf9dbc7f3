import { picture } from './picture';
import { circle, leaf, line, path, placed, rect, ring, type Shape } from './shapes';

const SKIN = '#a0616a';

/** A row with the icon of a means of transport, a dashed line, and a cross inside a ring. */
const transport = (y: number, icon: Shape[]): Shape[] => [
  circle('#3f3d56', 556, y, 30),
  placed({ at: [556, y] }, ...icon),
  ...[610, 646, 682, 718].map((x) => rect('#3f3d56', x, y - 2, 22, 5, 2)),
  ring('primary', 790, y, 24, 6),
  line('primary', 6, [781, y - 9], [799, y + 9]),
  line('primary', 6, [799, y - 9], [781, y + 9]),
];

const plane = [
  line('#fff', 7, [0, -17], [0, 15]),
  path('#fff', 'M-3 -8L-20 4V9L-3 4H3L20 9V4L3 -8Z'),
  path('#fff', 'M-2 10L-9 16V19H9V16L2 10Z'),
];
const train = [
  rect('#fff', -12, -17, 24, 28, 7),
  rect('#3f3d56', -8, -10, 16, 9, 2),
  line('#fff', 3, [-8, 12], [-12, 19]),
  line('#fff', 3, [8, 12], [12, 19]),
];
const bus = [
  rect('#fff', -18, -12, 36, 22, 5),
  rect('#3f3d56', -14, -8, 28, 8, 2),
  circle('#fff', -9, 12, 5),
  circle('#fff', 9, 12, 5),
];

export const ComparatorTravelSvg = picture({
  box: [891.012, 558.80509],
  size: [350, 180],
  shapes: [
    line('#3f3d56', 5, [60, 540], [66, 400], [52, 262]),
    leaf('#3f3d56', [64, 450], [108, 396], 14),
    leaf('#3f3d56', [65, 410], [20, 366], 14),
    circle('primary', 50, 246, 22),
    circle('#e6e6e6', 50, 246, 8),

    rect('#e6e6e6', 490, 30, 380, 290, 18),
    rect('#fff', 496, 36, 368, 278, 14),
    ...transport(86, plane),
    ...transport(176, train),
    ...transport(266, bus),

    line('#3f3d56', 10, [196, 340], [196, 316], [262, 316], [262, 340]),
    rect('#3f3d56', 140, 340, 330, 180, 22),
    ...[176, 216, 256, 344, 384, 424].map((x) => rect('#4d4d4d', x, 340, 10, 180)),
    circle('#2f2e41', 190, 530, 16),
    circle('#2f2e41', 420, 530, 16),

    path('#2f2e41', 'M506 518h18q24 6 26 22h-44z'),
    line('#2f2e41', 36, [322, 330], [452, 336], [506, 514]),
    path('#2f2e41', 'M442 518h18q24 6 26 22h-44z'),
    line('#e6e6e6', 36, [312, 328], [430, 338], [446, 514]),
    line(SKIN, 24, [318, 130], [318, 166]),
    path('primary', 'M262 204Q264 162 302 160H334Q368 162 368 204L352 346H278Z'),
    circle(SKIN, 324, 106, 36),
    path('#2f2e41', 'M362 92C360 50 282 46 280 108Q282 130 296 138Q298 112 316 100Q344 100 362 92Z'),
    placed({ at: [436, 212], turned: 16 }, rect('#3f3d56', -13, -30, 26, 56, 5), circle('primary', 0, 0, 6)),
    circle(SKIN, 424, 230, 15),
    line('primary', 29, [288, 194], [318, 274], [404, 238]),
    rect('#3f3d56', 10, 545, 870, 5, 2),
  ],
});
