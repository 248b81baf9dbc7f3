import { person } from './people';
import { picture } from './picture';
import { ellipse, faded, leaf, line, path, placed, rect, type Shape } from './shapes';

const SKIN = '#ffb0b1';
const SKYLINE = [
  [40, 330, 90],
  [140, 240, 70],
  [220, 380, 100],
  [330, 180, 80],
  [420, 300, 110],
  [540, 220, 80],
  [630, 340, 100],
  [740, 160, 90],
  [840, 280, 80],
  [930, 210, 70],
  [1010, 360, 60],
].map(([x, y, width]) => rect('primary', x, y, width, 720 - y, 4));

/** An open white coat, down to the knees. */
const coat = (height: number): Shape[] => [
  path('#fff', `M-29 -198Q-29 -220 -10 -221L-4 -190L-8 ${height}H-32Z`),
  path('#fff', `M29 -198Q29 -220 10 -221L6 -190L12 ${height}H34Z`),
  faded(0.1, path('#000000', `M-10 -221L-4 -190L-8 ${height}H-12L-10 -190Z`)),
  faded(0.1, path('#000000', `M10 -221L6 -190L12 ${height}H16L12 -190Z`)),
];

export const MalpraxisSvg = picture({
  box: [1105.04, 782.74],
  percentOfWindow: [90, 20],
  shapes: [
    faded(0.1, ...SKYLINE, ellipse('primary', 300, 740, 240, 22), ellipse('primary', 800, 740, 210, 22)),

    leaf('primary', [140, 680], [80, 500], 44),
    leaf('primary', [140, 680], [144, 440], 46),
    leaf('primary', [140, 680], [214, 520], 42),
    line('#535461', 6, [140, 690], [143, 520]),
    path('#9d9cb5', 'M100 660H182L170 742H112Z'),

    person({
      at: [330, 738],
      size: 2.1,
      skin: SKIN,
      hair: 'short',
      hairColor: '#1d2366',
      top: 'primary',
      sleeves: '#fff',
      trousers: 'primary',
      shoes: '#3f3d56',
      arms: [
        [
          [42, -168],
          [24, -134],
        ],
        [
          [-42, -168],
          [-24, -134],
        ],
      ],
      overClothes: coat(-74),
      hands: '#fff',
    }),

    person({
      at: [800, 738],
      size: 2,
      faces: 'left',
      skin: SKIN,
      hair: 'long',
      hairColor: '#512e4e',
      top: '#1d2366',
      sleeves: '#fff',
      trousers: SKIN,
      shoes: '#cf6f80',
      arms: [
        [
          [38, -170],
          [62, -176],
        ],
        [
          [-24, -166],
          [30, -166],
        ],
      ],
      overClothes: [path('#1d2366', 'M-22 -130H22L30 -70H-28Z'), ...coat(-78)],
      inHand: [
        placed({ at: [56, -186], turned: 14 }, rect('#dce7ff', -18, -26, 38, 50, 3), rect('#9d9cb5', -10, -16, 22, 4)),
        line('#cf6f80', 4, [28, -160], [46, -186]),
      ],
    }),

    path('primary', 'M566 330C420 230 440 90 520 90Q552 92 566 126Q580 92 612 90C692 90 712 230 566 330Z'),
    line('#fff', 10, [470, 200], [530, 200], [548, 156], [574, 244], [594, 200], [662, 200]),
  ],
});
