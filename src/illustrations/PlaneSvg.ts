import { picture } from './picture';
import { circle, ellipse, line, path, polygon, rect, type Shape } from './shapes';

const CENTER = 497;

/** Draws the same shapes on both sides of the plane's nose, as mirror images. */
const mirrored = (drawSide: (mirror: (x: number) => number) => Shape[]): Shape[] => [
  ...drawSide((x) => CENTER - x),
  ...drawSide((x) => CENTER + x),
];

export const PlaneSvg = picture({
  box: [993.73022, 422.32217],
  percentOfWindow: [100, 18],
  shapes: [
    rect('#e6e6e6', 352, 0, 290, 422, 60),
    rect('#e6e6e6', 60, 96, 240, 4, 2),
    rect('#e6e6e6', 700, 60, 240, 4, 2),
    circle('primary', 112, 98, 9),
    circle('primary', 756, 62, 9),
    circle('primary', 884, 62, 9),

    polygon('primary', [CENTER - 7, 150], [CENTER - 4, 30], [CENTER + 4, 30], [CENTER + 7, 150]),
    line('primary', 5, [466, 62], [466, 88]),
    line('primary', 5, [528, 62], [528, 88]),
    ...mirrored((at) => [
      polygon('primary', [at(0), 150], [at(150), 122], [at(150), 130], [at(0), 176]),
      polygon('primary', [at(40), 252], [at(470), 186], [at(476), 194], [at(40), 286]),
      polygon('#3f3d56', [at(40), 286], [at(476), 194], [at(40), 300]),
      circle('#3f3d56', at(176), 292, 38),
      circle('primary', at(176), 292, 28),
      circle('#3f3d56', at(176), 292, 9),
      rect('#3f3d56', at(84) - 4, 290, 8, 84),
      rect('#3f3d56', at(96) - 9, 360, 18, 40, 7),
      rect('#3f3d56', at(74) - 9, 360, 18, 40, 7),
    ]),
    rect('#3f3d56', CENTER - 4, 310, 8, 66),
    rect('#3f3d56', CENTER - 15, 364, 12, 36, 5),
    rect('#3f3d56', CENTER + 3, 364, 12, 36, 5),
    ellipse('primary', CENTER, 228, 84, 92),
    path('#3f3d56', 'M447 200Q497 168 547 200L538 222Q497 204 456 222Z'),
    rect('#e6e6e6', CENTER - 2, 180, 4, 36),
  ],
});
