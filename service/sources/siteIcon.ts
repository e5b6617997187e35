/*
 * Draws a PNG icon for a domain.
 */
import sharp from 'sharp';

const COLORS = ['#0f766e', '#1d4ed8', '#b45309', '#be123c', '#6d28d9'];

/** A drawn icon with the site's first letter: no other site is contacted. */
export async function siteIcon(domain: string): Promise<ArrayBuffer> {
  const letter = /[a-z\d]/i.exec(domain.replace(/^www\./, ''))?.[0]?.toUpperCase() ?? '';
  // The same domain gets the same colour each time: `ocean.example` has 13 characters, and 13 % 5
  // picks index 3.
  const color = COLORS[domain.length % COLORS.length];
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64">
    <rect width="64" height="64" rx="14" fill="${color}"/>
    <text x="32" y="46" font-family="sans-serif" font-weight="bold" font-size="40" fill="#fff" text-anchor="middle">${letter}</text>
  </svg>`;
  // Copies the bytes because a `Buffer` may be a view into a larger shared `ArrayBuffer`.
  return Uint8Array.from(await sharp(Buffer.from(drawing)).png().toBuffer()).buffer;
}
