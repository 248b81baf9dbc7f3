import type { ComponentProps } from 'react';
import { Image, Platform } from 'react-native';
import { SvgUri } from 'react-native-svg';

type Props = ComponentProps<typeof Image> & { width?: number; height?: number; viewBox?: string };

/** A picture, also a vector file at an address. */
export function KsImage({ viewBox, ...props }: Props) {
  const { source, width, height } = props;
  const uri = source && typeof source === 'object' && 'uri' in source ? source.uri : undefined;
  if (!uri?.includes('.svg')) return <Image {...props} />;
  // A browser draws vector files itself, and may not be let to read those of other sites.
  if (Platform.OS === 'web') return <Image source={{ uri }} style={{ width, height }} resizeMode="contain" />;
  return <SvgUri uri={uri} width={width} height={height} {...(viewBox && { viewBox })} />;
}
