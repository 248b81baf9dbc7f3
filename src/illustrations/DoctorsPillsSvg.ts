import { person } from './people';
import { picture } from './picture';
import { circle, faded, line, type Point, path, placed, rect, ring, type Shape } from './shapes';

/** A pill with two differently colored halves and a shaded lower side. */
const capsule = (at: Point, turned: number): Shape =>
  placed(
    { at, turned, size: 1.2 },
    path('#e6e6e6', 'M0 -13H-20A13 13 0 0 0 -20 13H0Z'),
    path('primary', 'M0 -13H20A13 13 0 0 1 20 13H0Z'),
    faded(0.2, path('#000000', 'M-33 0H33A13 13 0 0 1 20 13H-20A13 13 0 0 1 -33 0Z')),
  );

const tablet = (at: Point, turned: number): Shape =>
  placed(
    { at, turned, size: 1.2 },
    circle('#e6e6e6', 0, 0, 18),
    path('primary', 'M0 -18A18 18 0 0 1 0 18Z'),
    faded(0.2, path('#000000', 'M-18 0A18 18 0 0 0 18 0Z')),
  );

const CAPSULES = [
  [360, 560, 8],
  [446, 562, -10],
  [530, 558, 16],
  [400, 516, 60],
  [522, 510, -24],
  [354, 470, -56],
  [478, 468, 20],
  [438, 422, -32],
  [424, 372, 14],
];
const TABLETS = [
  [344, 516, 30],
  [462, 514, -20],
  [414, 470, 60],
  [542, 464, 10],
  [378, 424, -40],
  [504, 420, 20],
  [474, 380, 45],
];

const mask = [
  path('#e6e6e6', 'M0 -245L21 -248Q24 -234 12 -229Q2 -230 0 -245Z'),
  line('#e6e6e6', 2, [-12, -240], [2, -243]),
];

export const DoctorsPillsSvg = picture({
  box: [888, 618.10603],
  percentOfWindow: [95, 20],
  shapes: [
    rect('#3f3d56', 20, 600, 848, 6, 3),

    rect('#e6e6e6', 300, 190, 288, 412, 40),
    rect('#fff', 312, 202, 264, 388, 30),
    rect('#3f3d56', 318, 132, 252, 64, 12),
    ...[346, 378, 410, 442, 474, 506, 538].map((x) => faded(0.2, rect('#000000', x - 4, 140, 8, 48, 4))),
    ...CAPSULES.map(([x, y, turned]) => capsule([x, y], turned)),
    ...TABLETS.map(([x, y, turned]) => tablet([x, y], turned)),

    person({
      at: [170, 602],
      size: 1.9,
      skin: '#ffb9b9',
      hair: 'bun',
      top: 'primary',
      trousers: 'primary',
      arms: [
        [
          [38, -170],
          [58, -182],
        ],
        [
          [-26, -164],
          [30, -160],
        ],
      ],
      onHead: mask,
      inHand: [placed({ at: [44, -180], turned: 14 }, rect('#3f3d56', -16, -24, 34, 48, 4))],
    }),
    person({
      at: [718, 602],
      size: 2,
      faces: 'left',
      skin: '#9f616a',
      hair: 'short',
      top: 'primary',
      trousers: 'primary',
      arms: [
        [
          [32, -172],
          [36, -138],
        ],
        [
          [-30, -166],
          [18, -152],
        ],
      ],
      overClothes: [
        line('#3f3d56', 4, [-12, -220], [-8, -186], [6, -180]),
        line('#3f3d56', 4, [12, -220], [12, -188], [6, -180], [6, -168]),
        ring('#3f3d56', 6, -162, 7, 3),
      ],
      onHead: mask,
      inHand: [
        placed(
          { at: [28, -150], turned: 8 },
          rect('#3f3d56', -18, -26, 38, 52, 4),
          rect('#fff', -13, -20, 28, 42, 2),
          rect('#3f3d56', -6, -30, 14, 8, 3),
        ),
      ],
    }),
  ],
});
