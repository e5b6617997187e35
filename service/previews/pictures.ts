import sharp from 'sharp';
import { refuse } from '../core/http';

const DRAWN_SIZE = 1600;

const unreadable = () => refuse(422, 'This picture can’t be read');

/** Drawings have no pixels of their own: small icons are drawn as large as a screen. */
async function openPicture(path: string) {
  // Phones take pictures of 200 megapixels.
  const limitInputPixels = 200_000_000;
  const picture = sharp(path, { limitInputPixels });
  const { format, width, height } = await picture.metadata().catch(unreadable);
  const size = Math.max(width, height);
  if (format !== 'svg' || size >= DRAWN_SIZE) return picture;
  return sharp(path, { limitInputPixels, density: Math.min(100_000, (72 * DRAWN_SIZE) / size) });
}

/** A picture as every device can draw it; in a list no larger than asked for. */
export async function pictureOf(path: string, width?: number) {
  const picture = (await openPicture(path)).rotate();
  if (width) picture.resize({ width, withoutEnlargement: true });
  const { hasAlpha } = await picture.metadata();
  const bytes = await (hasAlpha ? picture.png() : picture.jpeg({ quality: 85 })).toBuffer().catch(unreadable);
  return { bytes, type: hasAlpha ? 'image/png' : 'image/jpeg' };
}
