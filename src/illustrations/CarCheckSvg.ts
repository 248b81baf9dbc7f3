import { person } from './people';
import { picture } from './picture';
import { checkMark, circle, faded, path, polygon, rect } from './shapes';

export const CarCheckSvg = picture({
  box: [918.58215, 432.0506],
  percentOfWindow: [85, 20],
  shapes: [
    polygon('#3f3d56', [150, 432], [330, 300], [560, 300], [740, 432]),
    polygon('#e6e6e6', [437, 330], [453, 330], [456, 352], [434, 352]),
    polygon('#e6e6e6', [430, 400], [460, 400], [464, 432], [426, 432]),

    circle('primary', 445, 56, 54),
    checkMark('#fff', 445, 56, 52),

    rect('primary', 415, 138, 60, 20, 6),
    rect('#2f2e41', 318, 356, 48, 48, 10),
    rect('#2f2e41', 524, 356, 48, 48, 10),
    path('#ccc', 'M340 246L368 170Q372 156 388 156H502Q518 156 522 170L550 246Z'),
    path('#3f3d56', 'M358 242L380 180Q382 172 392 172H498Q508 172 510 180L532 242Z'),
    path('#ccc', 'M306 272Q306 240 338 238H552Q584 240 584 272V362Q584 374 572 374H318Q306 374 306 362Z'),
    rect('#ccc', 284, 216, 44, 24, 10),
    rect('#ccc', 562, 216, 44, 24, 10),
    circle('#fff', 344, 284, 20),
    circle('#fff', 546, 284, 20),
    rect('#3f3d56', 384, 272, 122, 26, 8),
    rect('#3f3d56', 318, 336, 254, 14, 7),
    rect('#fff', 408, 318, 74, 22, 4),

    person({
      at: [740, 424],
      size: 1.32,
      faces: 'left',
      skin: '#ffb8b8',
      hair: 'long',
      top: '#3f3d56',
      trousers: '#2f2e41',
      arms: [
        [
          [30, -174],
          [50, -196],
        ],
        [
          [-32, -172],
          [-34, -136],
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
      overClothes: [
        path('#3f3d56', 'M-22 -126H22L32 -78H-30Z'),
        faded(0.1, path('#000000', 'M-4 -218H4L10 -78H-8Z')),
        rect('primary', 44, -224, 15, 28, 3),
      ],
    }),
  ],
});
