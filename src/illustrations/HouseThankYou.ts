import { person } from './people';
import { picture } from './picture';
import { checkMark, faded, leaf, path, polygon, rect } from './shapes';

export const HouseThankYou = picture({
  box: [819.07045, 584],
  percentOfWindow: [90, 15],
  shapes: [
    path('#3f3d56', 'M250 40Q340 100 450 100V290C450 420 360 500 250 552C140 500 50 420 50 290V100Q160 100 250 40Z'),
    path('primary', 'M250 70Q334 122 424 126V290C424 402 346 474 250 522C154 474 76 402 76 290V126Q166 122 250 70Z'),
    faded(0.1, path('#000000', 'M250 70V522C154 474 76 402 76 290V126Q166 122 250 70Z')),
    checkMark('#fff', 250, 290, 170),

    leaf('#f1f1f1', [640, 572], [510, 330], 90),
    leaf('#f1f1f1', [640, 572], [650, 190], 120),
    leaf('#f1f1f1', [640, 572], [780, 320], 90),
    rect('#ccc', 30, 570, 770, 4, 2),
    person({
      at: [610, 572],
      size: 1.98,
      faces: 'left',
      skin: '#ffb8b8',
      hair: 'short',
      top: '#2f2e41',
      trousers: '#2f2e41',
      arms: [
        [
          [40, -170],
          [20, -134],
        ],
        [
          [-40, -170],
          [-20, -134],
        ],
      ],
      overClothes: [
        polygon('#fff', [-9, -221], [11, -221], [3, -176]),
        polygon('#cacaca', [-1, -216], [5, -216], [5, -190], [2, -180], [-1, -190]),
      ],
      hands: '#2f2e41',
    }),
  ],
});
