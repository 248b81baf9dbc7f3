import { person } from './people';
import { picture } from './picture';
import { circle, faded, leaf, path, polygon, rect } from './shapes';

export const PadSvg = picture({
  box: [849.96692, 718.3575],
  percentOfWindow: [80, 20],
  shapes: [
    circle('#f2f2f2', 425, 340, 336),
    path(
      '#e6e6e6',
      'M540 160C500 120 590 110 560 70C540 40 600 30 610 4C632 40 590 56 600 80C616 118 560 126 572 160Z',
    ),
    rect('#3f3d56', 530, 150, 54, 160),
    rect('#e6e6e6', 522, 142, 70, 16, 4),

    rect('#3f3d56', 126, 420, 10, 274),
    leaf('primary', [131, 600], [131, 230], 170),
    rect('#3f3d56', 718, 460, 10, 234),
    leaf('#3f3d56', [723, 620], [723, 300], 140),

    rect('#e6e6e6', 240, 340, 380, 354),
    polygon('primary', [196, 352], [430, 170], [664, 352]),
    faded(0.2, polygon('#000000', [222, 332], [638, 332], [664, 352], [196, 352])),
    circle('#fff', 430, 274, 26),
    circle('#3f3d56', 430, 274, 19),
    rect('#3f3d56', 280, 410, 96, 96, 6),
    rect('#fff', 325, 410, 6, 96),
    rect('#fff', 280, 455, 96, 6),
    rect('#3f3d56', 482, 452, 92, 242, 6),
    circle('#e6e6e6', 558, 580, 6),

    path('#3f3d56', 'M144 694a66 58 0 0 1 132 0Z'),
    path('#3f3d56', 'M612 694a54 44 0 0 1 108 0Z'),
    rect('#3f3d56', 0, 692, 850, 6, 3),
    person({
      at: [392, 694],
      size: 1.1,
      skin: '#ffb8b8',
      hair: 'long',
      top: '#fff',
      trousers: '#2f2e41',
      arms: [
        [
          [30, -176],
          [46, -150],
        ],
        [
          [-34, -174],
          [-38, -138],
        ],
      ],
      legs: [
        [
          [18, -68],
          [30, -12],
        ],
        [
          [-10, -66],
          [-32, -14],
        ],
      ],
    }),
  ],
});
