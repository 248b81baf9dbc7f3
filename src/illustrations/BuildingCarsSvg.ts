import { picture } from './picture';
import { checkMark, circle, cloud, leaf, line, type Point, path, placed, rect, type Shape } from './shapes';

const FLOORS = [190, 274, 358, 442];
const WINDOWS = [300, 376, 452, 528];

const windowAt = (x: number, y: number) => [rect('#3f3d56', x, y, 50, 56, 4), rect('#fff', x + 23, y, 4, 56)];

const car = (at: Point): Shape =>
  placed(
    { at },
    path('#3f3d56', 'M-62 -52L-40 -92Q-36 -98 -28 -98H22Q30 -98 36 -92L66 -52Z'),
    path('#e6e6e6', 'M-48 -54L-32 -86H-6V-54ZM4 -54V-86H24L48 -54Z'),
    path('primary', 'M-100 -18V-34Q-100 -52 -80 -54L66 -56Q102 -52 104 -30V-18Q104 -12 98 -12H-94Q-100 -12 -100 -18Z'),
    circle('#3f3d56', -58, -12, 21),
    circle('#ccc', -58, -12, 9),
    circle('#3f3d56', 60, -12, 21),
    circle('#ccc', 60, -12, 9),
  );

const bubble = (x: number, y: number): Shape[] => [
  rect('primary', x - 56, y - 40, 112, 80, 22),
  path('primary', `M${x - 18} ${y + 36}H${x + 18}L${x} ${y + 62}Z`),
  checkMark('#fff', x, y, 44),
];

export const BuildingCarsSvg = picture({
  box: [888.51619, 743.97585],
  percentOfWindow: [90, 25],
  shapes: [
    circle('#ff6584', 640, 128, 76),
    cloud('#e6e6e6', 60, 110, 170),
    cloud('#e6e6e6', 690, 150, 150),
    cloud('#e6e6e6', 180, 20, 110),

    line('#3f3d56', 12, [724, 626], [724, 420]),
    line('#3f3d56', 8, [724, 500], [752, 466]),
    leaf('#3f3d56', [724, 540], [724, 250], 150),

    rect('#ccc', 262, 130, 354, 500, 6),
    rect('#f2f2f2', 276, 150, 326, 480),
    rect('#3f3d56', 250, 118, 378, 20, 6),
    ...FLOORS.flatMap((y) => WINDOWS.flatMap((x) => windowAt(x, y))),
    rect('#3f3d56', 404, 530, 70, 100, 6),
    rect('#fff', 437, 530, 4, 100),
    circle('primary', 272, 612, 34),
    circle('primary', 316, 620, 26),
    circle('primary', 566, 620, 26),
    circle('primary', 610, 612, 34),

    rect('#3f3d56', 0, 626, 888, 8, 4),
    rect('#e6e6e6', 0, 634, 888, 100, 4),
    ...[40, 220, 400, 580, 760].map((x) => rect('#fff', x, 704, 90, 8, 4)),
    car([170, 690]),
    car([706, 690]),
    ...bubble(170, 500),
    ...bubble(706, 500),
  ],
});
