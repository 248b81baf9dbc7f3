import { person } from './people';
import { picture } from './picture';
import { circle, ellipse, leaf, path, polygon, rect, type Shape } from './shapes';

const bar = (y: number, filled: number): Shape[] => [
  circle('#3f3d56', 236, y, 12),
  rect('#ccc', 266, y - 8, 190, 16, 8),
  rect('primary', 266, y - 8, 190 * filled, 16, 8),
];

export const ComparatorHouseSvg = picture({
  box: [819, 697],
  percentOfWindow: [100, 20],
  shapes: [
    rect('#3f3d56', 180, 20, 332, 662, 44),
    rect('#fff', 196, 36, 300, 630, 30),
    rect('#3f3d56', 296, 48, 100, 18, 9),

    ellipse('#e6e6e6', 346, 226, 122, 112),
    leaf('#3f3d56', [426, 300], [452, 150], 44),
    polygon('#3f3d56', [266, 300], [266, 214], [346, 146], [346, 300]),
    polygon('primary', [426, 300], [426, 214], [346, 146], [346, 300]),
    rect('#fff', 290, 228, 32, 32, 4),
    rect('#fff', 370, 236, 32, 64, 4),

    ...bar(420, 0.75),
    ...bar(490, 0.5),
    ...bar(560, 0.9),

    path('#3f3d56', 'M40 680H780V686H40Z'),
    person({
      at: [650, 682],
      size: 1.75,
      faces: 'left',
      skin: '#a0616a',
      hair: 'short',
      top: 'primary',
      trousers: '#3f3d56',
      arms: [
        [
          [50, -190],
          [86, -180],
        ],
        [
          [-30, -172],
          [-18, -138],
        ],
      ],
    }),
  ],
});
