import { StyleSheet } from 'react-native';
import Svg, { Circle, Ellipse, G, Path, Polygon, Rect } from 'react-native-svg';
import { useColors } from '@/theme/theme';
import { useResponsiveSizes } from '@/theme/useResponsiveSizes';
import type { Shape } from './shapes';

export type Picture = {
  /** Width and height of the drawing's own coordinates, from 0, 0 on. */
  box: readonly [width: number, height: number];
  shapes: Shape[];
} & (
  | { /** The drawn size, in percent of the window. */ share: readonly [width: number, height: number] }
  | { /** The drawn size, whatever the window. */ size: readonly [width: number, height: number] }
);

/** The component that shows a picture. It decorates: screen readers pass over it. */
export const picture = (drawn: Picture) => () => <Illustration {...drawn} />;

export function Illustration({ box, shapes, ...drawn }: Picture) {
  const { primary } = useColors();
  const window = useResponsiveSizes();
  const isFixed = 'size' in drawn;
  const [width, height] = isFixed ? drawn.size : [window.width(drawn.share[0]), window.height(drawn.share[1])];
  return (
    <Svg
      width={width}
      height={height}
      viewBox={`0 0 ${box.join(' ')}`}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={!isFixed && styles.within}
    >
      {elements(shapes, primary)}
    </Svg>
  );
}

/** A share of the window is more than a screen with margins has to give. */
const styles = StyleSheet.create({ within: { maxWidth: '100%' } });

const KINDS = { path: Path, circle: Circle, ellipse: Ellipse, rect: Rect, polygon: Polygon };

/** The shapes of a picture never change places, so their index serves as key. */
const elements = (shapes: Shape[], primary: string) => shapes.map((shape, index) => element(shape, primary, index));

function element(shape: Shape, primary: string, key: number) {
  if (shape.kind === 'group') {
    const { transform, opacity } = shape;
    return (
      <G key={key} transform={transform} opacity={opacity}>
        {elements(shape.shapes, primary)}
      </G>
    );
  }
  const { kind, fill, ...outline } = shape;
  const Element = KINDS[kind] as typeof Path;
  return <Element key={key} {...outline} fill={fill === 'primary' ? primary : fill} />;
}
