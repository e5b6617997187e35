/*
 * Measures, draws and reads the pages of PDFs with pdf.js. Each export passes its work to
 * `withPdf`, which opens the file and destroys the document once the work settles. Results must
 * therefore be plain values, such as numbers, text or bytes, and not pages or viewports that need
 * the document.
 */
import { readFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { PDFDocumentProxy } from 'pdfjs-dist';

type Library = typeof import('pdfjs-dist');

// The library is published only as ES modules.
const nodeRequire = process.getBuiltinModule('module').createRequire(__filename);
const library: Library = nodeRequire('pdfjs-dist/legacy/build/pdf.mjs');
// Loaded here, since the library would do so while it reads the first file, and time is limited then.
nodeRequire('pdfjs-dist/legacy/build/pdf.worker.mjs');

const folder = dirname(nodeRequire.resolve('pdfjs-dist/package.json'));
/**
 * The library appends file names to these paths directly, so they must end in a slash.
 */
const data = (name: string) => `${join(folder, name)}/`;

/** Opens a PDF for the duration of the work. Throws if it isn't one. */
async function withPdf<Result>(
  path: string,
  work: (document: PDFDocumentProxy) => Promise<Result>,
): Promise<Result> {
  const task = library.getDocument({
    data: new Uint8Array(await readFile(path)),
    standardFontDataUrl: data('standard_fonts'),
    cMapUrl: data('cmaps'),
    wasmUrl: data('wasm'),
    verbosity: 0,
  });
  try {
    // Without `await`, the document would be destroyed while the work still runs.
    return await work(await task.promise);
  } finally {
    await task.destroy();
  }
}

export const pageSizes = (path: string, most: number) =>
  withPdf(path, async (document) => {
    // The library counts pages from 1. At scale 1, an A4 page measures 595 by 842.
    const pages = Array.from({ length: Math.min(most, document.numPages) }, async (_, index) => {
      const { width, height } = (await document.getPage(index + 1)).getViewport({ scale: 1 });
      return [Math.round(width), Math.round(height)] as const;
    });
    return { pages: await Promise.all(pages), total: document.numPages };
  });

type Canvas = { toBuffer(type: 'image/png'): Buffer };
type CanvasFactory = {
  create(width: number, height: number): { canvas: Canvas & HTMLCanvasElement };
};

/** Null if the page doesn't exist. */
export const pagePicture = (path: string, index: number, width: number) =>
  withPdf(path, async (document) => {
    if (index >= document.numPages) return null;
    const page = await document.getPage(index + 1);
    // An A4 page asked for at a width of 480 gets the scale 480 / 595, about 0.807, and so a
    // height of 679.
    const viewport = page.getViewport({ scale: width / page.getViewport({ scale: 1 }).width });
    const factory = document.canvasFactory as CanvasFactory;
    const { canvas } = factory.create(Math.round(viewport.width), Math.round(viewport.height));
    await page.render({ canvas, viewport }).promise;
    return canvas.toBuffer('image/png');
  });

export const pdfWords = (path: string) =>
  withPdf(path, async (document) => {
    const pages: string[] = [];
    for (let number = 1; number <= document.numPages; number += 1) {
      const { items } = await (await document.getPage(number)).getTextContent();
      // Items without `str` mark structure and hold no text. Line ends are a flag of the item, not
      // part of its text.
      pages.push(items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join(''));
    }
    return pages.join('\n\n');
  });
