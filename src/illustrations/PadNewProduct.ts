import { person } from './people';
import { picture } from './picture';
import { ellipse, faded, line, type Point, path, polygon, rect, type Shape } from './shapes';

const TIMBER = '#f1c0c0';
const beam = (...points: Point[]) => line(TIMBER, 20, ...points);

const tree = (x: number, crownY: number, size: number): Shape[] => [
  rect('#3f3d56', x - 5, crownY, 10, 640 - crownY),
  ellipse('primary', x, crownY, size * 0.8, size),
];

/** A worker who carries a plank on one shoulder. */
const worker = (at: Point, faces: 'left' | 'right', skin: '#be6f72' | '#fbbebe') =>
  person({
    at,
    faces,
    size: 1.05,
    skin,
    hair: 'short',
    top: '#3f3d56',
    sleeves: 'primary',
    trousers: '#3f3d56',
    shoes: 'primary',
    arms: [
      [
        [34, -190],
        [30, -222],
      ],
      [
        [-34, -184],
        [-26, -222],
      ],
    ],
    legs: [
      [
        [20, -68],
        [22, -10],
      ],
      [
        [-8, -66],
        [-26, -12],
      ],
    ],
    overClothes: [rect('primary', -25, -176, 49, 12)],
    onHead: [
      path('#fed253', 'M-24 -254A25 26 0 0 1 26 -256L34 -252Q34 -248 30 -248H-22Q-26 -250 -24 -254Z'),
      line(TIMBER, 13, [-130, -212], [130, -238]),
    ],
  });

export const PadNewProduct = picture({
  box: [1177.82, 724.47],
  percentOfWindow: [100, 20],
  shapes: [
    faded(
      0.1,
      path('primary', 'M110 640C-10 420 130 120 380 90C560 66 620 10 800 30C1040 56 1180 330 1080 640Z'),
      ellipse('primary', 589, 668, 560, 40),
    ),
    faded(0.2, ...tree(150, 430, 90)),
    faded(0.2, ...tree(980, 380, 110)),
    faded(0.2, ...tree(1080, 480, 70)),

    polygon('#3f3d56', [220, 634], [958, 634], [980, 668], [198, 668]),
    beam([270, 630], [270, 330]),
    beam([430, 630], [430, 330]),
    beam([589, 630], [589, 120]),
    beam([748, 630], [748, 330]),
    beam([908, 630], [908, 330]),
    beam([270, 622], [908, 622]),
    beam([270, 330], [908, 330]),
    beam([430, 330], [430, 224]),
    beam([748, 330], [748, 224]),
    beam([220, 364], [589, 116], [958, 364]),
    faded(0.1, line('#3f3d56', 5, [284, 342], [894, 342])),
    worker([360, 634], 'right', '#be6f72'),
    worker([820, 634], 'left', '#fbbebe'),
  ],
});
