import sharp from 'sharp';
import { refuse } from '../core/http';

/** A picture as every device can draw it; in a list no larger than asked for. */
export async function pictureOf(path: string, width?: number) {
  const picture = sharp(path, { limitInputPixels: 100_000_000 }).rotate();
  if (width) picture.resize({ width, withoutEnlargement: true });
  const { hasAlpha } = await picture.metadata().catch(() => refuse(422, 'This picture can’t be read'));
  const bytes = await (hasAlpha ? picture.png() : picture.jpeg({ quality: 85 })).toBuffer();
  return { bytes, type: hasAlpha ? 'image/png' : 'image/jpeg' };
}
