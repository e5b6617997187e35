/*
 * Supplies the pictures and a video for the samples. One drawing is a plain SVG text, the panorama
 * is an SVG rendered to JPEG, the scan is a seeded photo converted to TIFF, and the video is a
 * seeded clip whose rotation is patched in its header. Apart from the drawing they are made anew
 * on each call and arrive as promises.
 */
import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import { seedPath } from '../files/seedPath';

export const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300">
<rect width="400" height="300" fill="#dcebfa"/><circle cx="320" cy="70" r="30" fill="#f6c453"/>
<path d="M0 220 Q100 200 200 220 T400 220 V300 H0Z" fill="#2f6db5"/>
<path d="M120 215 L200 80 V215Z" fill="#fff"/><path d="M210 215 V60 L290 215Z" fill="#f2f2f2"/>
<path d="M90 220 H310 L280 250 H120Z" fill="#8b4a2b"/></svg>`;

/**
 * 41 points, 100 apart, reach from 0 to exactly 4000, the width of the picture. Two waves of
 * different length keep the heights between 310 and 730.
 */
const HILLS = Array.from({ length: 41 }, (_, index) => {
  const height = 520 + Math.sin(index * 1.7) * 90 + Math.sin(index * 0.6) * 120;
  return `${index * 100},${Math.round(height)}`;
}).join(' ');

const PANORAMA = `<svg xmlns="http://www.w3.org/2000/svg" width="4000" height="900">
<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#f29b76"/><stop offset="1" stop-color="#fbe3c0"/></linearGradient></defs>
<rect width="4000" height="900" fill="url(#sky)"/><circle cx="2900" cy="380" r="90" fill="#fff3d6"/>
<polygon points="0,900 ${HILLS} 4000,900" fill="#3d5a6c"/><rect y="800" width="4000" height="100" fill="#22384a"/></svg>`;

export const panorama = () => sharp(Buffer.from(PANORAMA)).jpeg({ quality: 70 }).toBuffer();

export const scan = () => sharp(seedPath('garden.jpg')).tiff({ compression: 'lzw' }).toBuffer();

/** The sample video, rotated by 90 degrees as phones record it upright. */
export async function uprightVideo(): Promise<Buffer> {
  const video = await readFile(seedPath('clip.mp4'));
  // Zeros except for the four numbers set below.
  const upright = Buffer.alloc(36);
  // Finds the first track header by its type name; the four bytes before the name hold the size of
  // the box, which starts there.
  const header = video.indexOf('tkhd');
  const size = video.readUInt32BE(header - 4);
  // The matrix has nine numbers before the picture's size; all but the last column are 16.16 fixed point.
  const at = header - 4 + size - 44;
  // The last number in the box, already 16.16 fixed point. It serves as the shift to the right: a
  // point (x, y) moves to (height - y, x), and without the shift the picture would lie left of the
  // origin.
  const height = video.readUInt32BE(header - 4 + size - 4);
  upright.writeInt32BE(0x10000, 4);
  upright.writeInt32BE(-0x10000, 12);
  upright.writeInt32BE(height, 24);
  upright.writeInt32BE(0x40000000, 32);
  // Overwrites 36 bytes in place, so the file keeps its length and the offsets stored in it still
  // fit.
  upright.copy(video, at);
  return video;
}
