import { picture } from './picture';
import { circle, ellipse, leaf, line, path, placed, rect } from './shapes';

const SKIN = '#ffb6b6';

export const NewProductSvg = picture({
  box: [722.45196, 364.19648],
  percentOfWindow: [100, 18],
  shapes: [
    leaf('#3f3d56', [70, 330], [8, 190], 34),
    leaf('#3f3d56', [74, 332], [44, 130], 36),
    leaf('#3f3d56', [650, 330], [714, 200], 34),
    leaf('#3f3d56', [648, 332], [684, 140], 36),
    rect('#fff', 62, 24, 598, 316, 26),

    circle('#e6e6e6', 226, 170, 104),
    line(SKIN, 26, [226, 170], [226, 200]),
    path('primary', 'M140 229C144 200 172 190 204 188Q226 204 248 188C280 190 308 200 312 229A104 104 0 0 1 140 229Z'),
    circle(SKIN, 228, 136, 37),
    path('#2f2e41', 'M268 122C266 80 184 72 186 138Q188 164 202 172Q204 142 222 130Q250 130 268 122Z'),

    placed(
      { at: [122, 262], turned: -12 },
      rect('#3f3d56', -44, -56, 92, 118, 8),
      rect('#f2f2f2', -48, -60, 92, 118, 8),
      circle('primary', -26, -38, 10),
      rect('primary', -34, -14, 62, 8, 4),
      rect('primary', -34, 4, 62, 8, 4),
      rect('primary', -34, 22, 40, 8, 4),
    ),
    line('primary', 30, [158, 224], [196, 292], [176, 296]),
    line(SKIN, 18, [164, 297], [150, 296]),

    rect('primary', 384, 84, 196, 34, 17),
    rect('#e6e6e6', 384, 160, 226, 20, 10),
    rect('#3f3d56', 384, 196, 226, 3),
    rect('#e6e6e6', 384, 230, 170, 20, 10),
    rect('#3f3d56', 384, 266, 226, 3),

    ellipse('#ff6584', 30, 40, 8, 8),
    ellipse('#e6e6e6', 60, 12, 6, 6),
    ellipse('#3f3d56', 14, 92, 5, 5),
    ellipse('#e6e6e6', 40, 78, 4, 4),
    ellipse('#ff6584', 690, 88, 6, 6),
    ellipse('#e6e6e6', 700, 44, 8, 8),
    ellipse('#3f3d56', 676, 16, 6, 6),
    ellipse('#ff6584', 712, 12, 4, 4),
  ],
});
