/*
 * Generates the sample documents: a handbook as PDF, and a slide show both as PDF pages and as an
 * OpenDocument presentation. The PDFs are described as boxes and lines at fixed positions and
 * handed to writePdf, while the presentation is written as XML and zipped. Both forms of the slide
 * show walk through the same titles, so page and slide of one number belong together.
 */
import { strToU8, zipSync } from 'fflate';
import { type PdfPage, writePdf } from './pdfWriter';

/**
 * Each title becomes one page after the cover, so the first chapter carries page number 2 and
 * eleven chapters make twelve pages. A further title adds a page.
 */
const CHAPTERS = [
  'Who keeps the harbour',
  'Berths and their depth',
  'Tides',
  'Lights and signals',
  'Weather',
  'The crane',
  'Fuel and water',
  'Winter',
  'Guests',
  'Accidents',
  'Fees',
];

/**
 * The size is A4 in points. The rules of a chapter end at 150 + 23 * 24 = 702, well above the page
 * number at 800.
 */
const page = (lines: PdfPage['lines'], boxes: PdfPage['boxes'] = []): PdfPage => ({
  width: 595,
  height: 842,
  boxes,
  lines,
});

/** Twelve pages with large numbers, so that the position is easily seen. */
export const handbook = (): Buffer =>
  writePdf([
    page(
      [
        [56, 380, 40, 'Harbour handbook', '#ffffff'],
        [56, 420, 18, 'For everybody who ties up here', '#cfe0f2'],
      ],
      [[0, 0, 595, 842, '#184f95']],
    ),
    ...CHAPTERS.map((title, index) =>
      page(
        [
          [56, 96, 26, `${index + 1}  ${title}`],
          ...Array.from(
            { length: 24 },
            (_, line) =>
              [
                56,
                150 + line * 24,
                12,
                `${title}, rule ${line + 1}: ask the harbour office before you act.`,
              ] as const,
          ),
          [500, 800, 28, String(index + 2), '#9aa7b5'],
        ],
        [[56, 112, 483, 2, '#184f95']],
      ),
    ),
  ]);

/**
 * The presentation puts these titles into its XML as they stand, so they have to do without &, <
 * and double quotes.
 */
const SLIDES = ['The harbour in September', 'Boats', 'Berths', 'Weather', 'Money', 'What comes next'];
/**
 * Shares of a height that grows with the slide. On the last slide, index 5, the bar 0.85 is 0.85 *
 * 5 * 50 = 212.5 high and starts at 460 - 212.5 = 247.5, so all bars stand on the line at 460. The
 * first slide has none.
 */
const BARS = [0.4, 0.55, 0.7, 0.6, 0.85];

/** The slides as PDF, since presentations aren't drawn here. */
export const slidePages = (): Buffer =>
  writePdf(
    SLIDES.map((title, index) => ({
      width: 960,
      height: 540,
      boxes: [
        [0, 0, 960, 540, index === 0 ? '#10233f' : '#ffffff'],
        ...(index === 0
          ? []
          : BARS.map(
              (bar, place) =>
                [80 + place * 165, 460 - bar * index * 50, 120, bar * index * 50, '#6da7ec'] as const,
            )),
      ],
      lines: [
        [80, index === 0 ? 280 : 90, index === 0 ? 56 : 40, title, index === 0 ? '#ffffff' : '#10233f'],
        [860, 510, 16, `${index + 1}`, '#9aa7b5'],
      ],
    })),
  );

/**
 * Declares the prefixes used in the content; without them the XML has unbound prefixes and a
 * parser rejects it.
 */
const NAMES =
  'xmlns:office="urn:oasis:names:tc:opendocument:xmlns:office:1.0" xmlns:draw="urn:oasis:names:tc:opendocument:xmlns:drawing:1.0" ' +
  'xmlns:text="urn:oasis:names:tc:opendocument:xmlns:text:1.0" xmlns:svg="urn:oasis:names:tc:opendocument:xmlns:svg-compatible:1.0"';

export function presentation(): Uint8Array {
  // Stands both in the mimetype entry and in the manifest's entry for the root, and the two have
  // to agree.
  const type = 'application/vnd.oasis.opendocument.presentation';
  const slides = SLIDES.map(
    (title) =>
      `<draw:page draw:name="${title}"><draw:frame svg:x="2cm" svg:y="2cm" svg:width="20cm" svg:height="3cm">` +
      `<draw:text-box><text:p>${title}</text:p></draw:text-box></draw:frame></draw:page>`,
  );
  // OpenDocument wants mimetype as the first entry and uncompressed, so that the type can be read
  // at a fixed place in the file. Keep it on top and at level 0.
  return zipSync({
    mimetype: [strToU8(type), { level: 0 }],
    'META-INF/manifest.xml': strToU8(
      `<manifest:manifest xmlns:manifest="urn:oasis:names:tc:opendocument:xmlns:manifest:1.0" manifest:version="1.2">` +
        `<manifest:file-entry manifest:full-path="/" manifest:media-type="${type}"/>` +
        `<manifest:file-entry manifest:full-path="content.xml" manifest:media-type="text/xml"/></manifest:manifest>`,
    ),
    'content.xml': strToU8(
      `<?xml version="1.0" encoding="UTF-8"?><office:document-content ${NAMES} office:version="1.2">` +
        `<office:body><office:presentation>${slides.join('')}</office:presentation></office:body></office:document-content>`,
    ),
  });
}
