import { readStart } from '@/platform/files/fileSystem';

/** Bytes 8 to 12 of files in the MPEG-4 container, after "ftyp". */
const HEIF_BRANDS = ['heic', 'heix', 'hevc', 'mif1', 'msf1'];

/** Recognises pictures and videos by their first bytes. */
export async function sniffExtension(uri: string): Promise<string | null> {
  const bytes = await readStart(uri, 16).catch(() => new Uint8Array());
  const text = String.fromCharCode(...bytes);
  if (bytes[0] === 0xff && bytes[1] === 0xd8) return 'jpg';
  if (text.startsWith('PNG', 1)) return 'png';
  if (text.startsWith('GIF')) return 'gif';
  if (text.startsWith('RIFF') && text.startsWith('WEBP', 8)) return 'webp';
  if (!text.startsWith('ftyp', 4)) return null;
  const brand = text.slice(8, 12);
  if (brand === 'avif') return 'avif';
  if (HEIF_BRANDS.includes(brand)) return 'heic';
  return brand === 'qt  ' ? 'mov' : 'mp4';
}
