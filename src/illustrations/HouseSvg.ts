import { person } from './people';
import { picture } from './picture';
import { circle, cloud, faded, leaf, line, type Point, path, polygon, rect, type Shape } from './shapes';

const archedWindow = (x: number, y: number, height: number): Shape[] => {
  const arch = (margin: number) => {
    const radius = 30 - margin;
    return `M${x + margin} ${y + height - margin}V${y + 30}a${radius} ${radius} 0 0 1 ${radius * 2} 0V${y + height - margin}Z`;
  };
  return [path('#fff', arch(0)), path('#3f3d56', arch(6)), rect('#fff', x + 28, y, 4, height)];
};

const tree = (x: number, y: number, radius: number): Shape[] => [
  circle('primary', x, y, radius),
  faded(0.2, path('#000000', `M${x} ${y - radius}a${radius} ${radius} 0 0 1 0 ${radius * 2}Z`)),
  line('#3f3d56', 8, [x, 510], [x, y]),
  line('#3f3d56', 6, [x, y + radius * 0.7], [x + radius * 0.4, y + radius * 0.3]),
];

const plant = ([x, y]: Point): Shape[] => [
  leaf('primary', [x, y], [x - 22, y - 28], 12),
  leaf('primary', [x, y], [x, y - 44], 13),
  leaf('primary', [x, y], [x + 22, y - 28], 12),
];

/** A cat that looks out of the window to the right of the door. */
const cat = [
  path('#fff', 'M678 452V424Q678 414 684 414V398L694 406H708L718 398V414Q724 414 724 424V452Z'),
  circle('#3f3d56', 694, 420, 3),
  circle('#3f3d56', 708, 420, 3),
  circle('#ff6584', 688, 427, 3),
  circle('#ff6584', 714, 427, 3),
];

export const HouseSvg = picture({
  box: [909, 529.32087],
  percentOfWindow: [90, 20],
  shapes: [
    cloud('#f0f0f0', 250, 20, 130),
    cloud('#f0f0f0', 770, 60, 110),
    ...tree(80, 250, 78),
    ...tree(300, 320, 62),

    rect('#cacaca', 690, 30, 44, 110),
    rect('#3f3d56', 682, 20, 60, 14, 3),
    rect('#e6e6e6', 420, 180, 380, 332),
    polygon('#cbcbcb', [384, 190], [460, 76], [760, 76], [836, 190]),
    rect('#3f3d56', 380, 186, 460, 10, 4),
    rect('#cbcbcb', 420, 342, 380, 12),
    ...archedWindow(456, 222, 100),
    ...archedWindow(580, 222, 100),
    ...archedWindow(704, 222, 100),
    ...archedWindow(456, 378, 80),
    ...archedWindow(671, 374, 80),
    ...cat,
    rect('#cacaca', 661, 452, 80, 8, 3),
    rect('#3f3d56', 562, 384, 76, 128, 4),
    circle('#fff', 624, 450, 4),

    person({
      at: [192, 512],
      size: 0.98,
      skin: '#ffb6b6',
      hair: 'bun',
      top: 'primary',
      trousers: '#3f3d56',
      arms: [
        [
          [40, -186],
          [58, -214],
        ],
        [
          [-30, -172],
          [-22, -138],
        ],
      ],
    }),
    ...plant([400, 512]),
    ...plant([830, 512]),
    ...plant([870, 512]),
    rect('#3f3d56', 10, 510, 889, 5, 2),
  ],
});
