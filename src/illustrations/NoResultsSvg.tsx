import { Illustration } from './picture';
import { circle, placed, rect, type Shape } from './shapes';

const clipboard = (face: '#f2f2f2' | '#fff', sheet: Shape[]): Shape[] => [
  circle('#6c63ff', 0, -252, 34),
  circle('#fff', 0, -252, 18),
  rect('#3f3d56', -180, -220, 360, 460, 22),
  rect(face, -164, -204, 328, 428, 10),
  ...sheet,
  rect('primary', -78, -244, 156, 52, 14),
];

const SHAPES = [
  placed({ at: [250, 330], turned: -14, size: 0.94 }, ...clipboard('#f2f2f2', [])),
  placed({ at: [426, 364] }, ...clipboard('#fff', [rect('#e6e6e6', -134, -164, 268, 358, 6)])),
];

type Props = { /** In percent of the window. */ width?: number; height?: number };

export const NoResultsSvg = ({ width = 30, height = 8 }: Props) => (
  <Illustration box={[647.63626, 632.17383]} percentOfWindow={[width, height]} shapes={SHAPES} />
);
