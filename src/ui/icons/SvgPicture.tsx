import type { ReactElement } from 'react';
import { SvgXml } from 'react-native-svg';

type SvgPictureProps = { svg: string; size: number; fallback?: ReactElement };

/** Draws what `brandSvg` has let through. The fallback stands for a picture that can't be read after all. */
export const SvgPicture = ({ svg, size, fallback }: SvgPictureProps) => (
  <SvgXml xml={svg} width={size} height={size} fallback={fallback} onError={() => {}} />
);
