import type { ReactElement } from 'react';
import { SvgXml } from 'react-native-svg';

type SvgPictureProps = { svg: string; size: number; fallback?: ReactElement };

/** Draws an SVG that `brandSvg` has checked. The fallback is shown if the SVG library can't parse it. */
export const SvgPicture = ({ svg, size, fallback }: SvgPictureProps) => (
  <SvgXml xml={svg} width={size} height={size} fallback={fallback} onError={() => {}} />
);
