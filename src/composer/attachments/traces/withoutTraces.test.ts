import { fileBytes, putFileBytes } from '@test/platform/files/fileSystem';
import { studio } from '@test/platform/pictures/imageManipulation';
import sharp, { type Sharp } from 'sharp';
import { withoutTraces } from './withoutTraces';

const EXIF = {
  IFD0: { Make: 'SECRET maker', Artist: 'SECRET owner' },
  IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '52/1 31/1 12/1' },
};
const XMP =
  '<x:xmpmeta xmlns:x="adobe:ns:meta/"><rdf:RDF xmlns:rdf="http://www.w3.org/1999/02/22-rdf-syntax-ns#"><rdf:Description xmlns:aux="http://ns.adobe.com/exif/1.0/aux/" aux:SerialNumber="SECRET"/></rdf:RDF></x:xmpmeta>';

const noise = { type: 'gaussian', mean: 128, sigma: 40 } as const;
const photo = () =>
  sharp({ create: { width: 90, height: 60, channels: 3, background: 'red', noise } })
    .withMetadata({ orientation: 6 })
    .withIccProfile('p3')
    .withExifMerge(EXIF)
    .withXmp(XMP);

const looks = async (bytes: Uint8Array) => {
  const { icc, orientation } = await sharp(bytes).metadata();
  return { icc, orientation, pixels: await sharp(bytes).raw().toBuffer() };
};

const AS_FILES: [string, (picture: Sharp) => Sharp, string][] = [
  ['a JPEG with a video of the moment behind it', (picture) => picture.jpeg(), 'ftypmp42 SECRET place'],
  ['a JPEG that appears in steps', (picture) => picture.jpeg({ progressive: true }), ''],
  ['a PNG', (picture) => picture.png(), ''],
  ['a WebP', (picture) => picture.webp(), ''],
  ['an AVIF, built as photos of many phones are', (picture) => picture.avif(), ''],
];

async function sentAs(before: Buffer): Promise<{ after: Buffer; size?: number }> {
  const uri = 'file:///data/app/cache/picked/garden%20(1).jpg';
  await putFileBytes(uri, before);
  const sent = await withoutTraces({ uri, name: 'garden (1).jpg', mime: 'image/jpeg', isImage: true });
  return { after: Buffer.from(fileBytes(sent.uri)), size: sent.size };
}

test.each(AS_FILES)('%s says nothing of its maker and place, and looks the same', async (_, made, behind) => {
  const before = Buffer.concat([await made(photo()).toBuffer(), Buffer.from(behind)]);
  expect(before.includes('SECRET')).toBe(true);
  const { after, size } = await sentAs(before);
  expect(after.includes('SECRET')).toBe(false);
  expect(await looks(after)).toEqual(await looks(before));
  expect(size).toBe(after.length);
});

/** Puts bytes before each part that the picture is made of. */
const withBefore = (jpeg: Buffer, bytes: string) =>
  Buffer.from(jpeg.toString('latin1').replace(/\xff(?=[\xc0\xc4\xda]\0)/g, `${bytes}\xff`), 'latin1');

test('a JPEG whose parts are filled up arrives whole', async () => {
  const before = withBefore(await photo().jpeg({ progressive: true }).toBuffer(), '\xff\xff');
  const { after } = await sentAs(before);
  expect(after.includes('SECRET')).toBe(false);
  expect(await looks(after)).toEqual(await looks(before));
});

test('a JPEG with parts that nobody knows is encoded anew', async () => {
  await sentAs(withBefore(await photo().jpeg().toBuffer(), '\xff\x02'));
  expect(studio.log).toContain('save 0.92');
});
