import { type ReactElement, useState } from 'react';
import { Image } from 'react-native';

type SvgPictureProps = { svg: string; size: number; fallback?: ReactElement };

/** An <img> can't run scripts or load anything, unlike an inline SVG. */
export function SvgPicture({ svg, size, fallback }: SvgPictureProps) {
  const [unreadable, setUnreadable] = useState<string | null>(null);
  if (unreadable === svg) return <>{fallback}</>;
  return (
    <Image
      aria-hidden
      source={{ uri: `data:image/svg+xml,${encodeURIComponent(svg)}` }}
      resizeMode="contain"
      onError={() => setUnreadable(svg)}
      style={{ width: size, height: size }}
    />
  );
}
