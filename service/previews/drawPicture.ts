import sharp from 'sharp';

const DRAWN_SIZE = 1600;

/** Vector drawings have no pixel size: small icons are drawn at screen size. */
async function openPicture(path: string) {
  // Phones take pictures of up to 200 megapixels.
  const limitInputPixels = 200_000_000;
  const picture = sharp(path, { limitInputPixels });
  const { format, width, height } = await picture.metadata();
  const size = Math.max(width, height);
  if (format !== 'svg' || size >= DRAWN_SIZE) return picture;
  const doubled = await sharp(path, { density: 144 }).metadata();
  // With a size in millimetres or inches, the area grows with the square of the density.
  const isInUnits = doubled.width > 3 * width;
  const scale = isInUnits ? Math.sqrt(DRAWN_SIZE / size) : DRAWN_SIZE / size;
  return sharp(path, { limitInputPixels, density: Math.min(100_000, 72 * scale) });
}

export async function drawPicture(path: string, width: number) {
  const picture = (await openPicture(path)).rotate();
  if (width) picture.resize({ width, withoutEnlargement: true });
  const { hasAlpha } = await picture.metadata();
  const bytes = await (hasAlpha ? picture.png() : picture.jpeg({ quality: 85 })).toBuffer();
  return { bytes, type: hasAlpha ? 'image/png' : 'image/jpeg' };
}
