import type { ReactElement } from 'react';
import { SvgXml } from 'react-native-svg';

type SvgPictureProps = { svg: string; size: number; fallback?: ReactElement };

/**
 * `svg` must come from `brandSvg`, which rejects unsafe content. The fallback is shown if the SVG library
 * can't parse the picture.
 */
export const SvgPicture = ({ svg, size, fallback }: SvgPictureProps) => (
  <SvgXml xml={svg} width={size} height={size} fallback={fallback} onError={() => {}} />
);
