/*
 * Makes the JPEG pictures of avatars: a face drawn as SVG from four colours, or a photo, which is
 * cut out and set before a coloured wall if it has a scene.
 */
import sharp from 'sharp';

export type Face = { skin: string; hair: string; shirt: string; wall: string };

/**
 * The SVG texts repeat 480 and 640 as plain numbers, so a change here must be made there too.
 */
const WIDTH = 480;
const HEIGHT = 640;

const drawing = ({
  skin,
  hair,
  shirt,
  wall,
}: Face) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 480 640">
<rect width="480" height="640" fill="${wall}"/>
<path d="M60 640 Q70 470 240 460 Q410 470 420 640Z" fill="${shirt}"/>
<rect x="200" y="380" width="80" height="110" rx="36" fill="${skin}"/>
<ellipse cx="240" cy="270" rx="138" ry="160" fill="${hair}"/>
<ellipse cx="240" cy="290" rx="112" ry="138" fill="${skin}"/>
<path d="M128 260 Q150 150 240 150 Q330 150 352 260 Q300 205 240 208 Q180 205 128 260Z" fill="${hair}"/>
<circle cx="198" cy="290" r="11" fill="#222"/><circle cx="282" cy="290" r="11" fill="#222"/>
<path d="M196 355 Q240 392 284 355" stroke="#7a3b32" stroke-width="9" fill="none" stroke-linecap="round"/></svg>`;

/**
 * Any size but "full" gives 240; the height follows from the proportions.
 */
const widthOf = (size: string | undefined) => (size === 'full' ? WIDTH : WIDTH / 2);

export const drawFace = (face: Face, size?: string) =>
  sharp(Buffer.from(drawing(face)))
    .resize(widthOf(size))
    .jpeg()
    .toBuffer();

/**
 * The same scene gives the same colour: "sea" sums to 313, and 313 × 47 modulo 360 is hue 311.
 */
const colorOf = (scene: string) => {
  const sum = [...scene].reduce((total, letter) => total + (letter.codePointAt(0) ?? 0), 0);
  return `hsl(${(sum * 47) % 360}, 45%, 62%)`;
};

/** The photo, or its middle on a coloured background that stands for a scene. */
export async function drawPhoto(photo: string, scene: string, size?: string): Promise<Buffer> {
  // Without an angle, rotate follows the photo's EXIF orientation.
  const upright = sharp(photo).rotate().resize(WIDTH, HEIGHT, { fit: 'cover' });
  if (!scene) return upright.resize(widthOf(size)).jpeg().toBuffer();
  const shape =
    '<svg width="480" height="640"><ellipse cx="240" cy="330" rx="170" ry="250" fill="#fff"/></svg>';
  // Keeps the photo only inside the ellipse. PNG holds the transparent rest, which JPEG can't.
  const person = await upright
    .composite([{ input: Buffer.from(shape), blend: 'dest-in' }])
    .png()
    .toBuffer();
  const wall = `<svg width="480" height="640"><rect width="480" height="640" fill="${colorOf(scene)}"/></svg>`;
  // Written out before resizing, because sharp resizes ahead of compositing within one pipeline.
  const whole = await sharp(Buffer.from(wall))
    .composite([{ input: person }])
    .png()
    .toBuffer();
  return sharp(whole).resize(widthOf(size)).jpeg().toBuffer();
}
