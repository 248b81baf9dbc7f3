import { PixelRatio, useWindowDimensions } from 'react-native';

const SMALLEST_FONT = 12;
/** The width of a typical phone. Font sizes are scaled relative to this width. */
const USUAL_WIDTH = 375;

export function useResponsiveSizes() {
  const { width: windowWidth, height: windowHeight } = useWindowDimensions();
  const size = (value: number) => ((windowHeight / windowWidth) * value) / 2.2;
  const touch = size(10);
  return {
    width: (percent: number) => (windowWidth / 100) * percent,
    height: (percent: number) => (windowHeight / 100) * percent,
    size,
    fontSize: (value: number) => {
      const growth = ((value - SMALLEST_FONT) * Math.min(windowWidth, windowHeight)) / USUAL_WIDTH;
      return PixelRatio.roundToNearestPixel(SMALLEST_FONT + growth);
    },
    hitSlop: { top: touch, bottom: touch, left: touch, right: touch },
    windowWidth,
    windowHeight,
  };
}
