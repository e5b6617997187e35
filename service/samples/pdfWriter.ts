/** In points, with `y` measured from the top. */
export type PdfPage = {
  width: number;
  height: number;
  /**
   * Colours are written as # and six hex digits; colourOf reads them by position, so short forms
   * or names don't work.
   */
  boxes?: readonly (readonly [x: number, y: number, width: number, height: number, colour: string])[];
  lines: readonly (readonly [x: number, y: number, size: number, text: string, colour?: string])[];
};

/**
 * PDF wants shares from 0 to 1: #184f95 becomes 0.094 0.310 0.584.
 */
const colourOf = (colour: string) =>
  [1, 3, 5].map((at) => (Number.parseInt(colour.slice(at, at + 2), 16) / 255).toFixed(3)).join(' ');

/**
 * Boxes come first because later drawing covers earlier drawing; the text would vanish behind them
 * otherwise.
 */
function drawing({ height, boxes = [], lines }: PdfPage): string {
  // PDF counts y from the bottom and places a box by its lower edge: at y 112 and 2 high on a page
  // of 842 it lands at 728.
  const drawn = boxes.map(
    ([x, y, width, tall, colour]) => `${colourOf(colour)} rg ${x} ${height - y - tall} ${width} ${tall} re f`,
  );
  const written = lines.map(([x, y, size, text, colour = '#1f1f1f']) => {
    // Parentheses enclose a string in PDF, so they and the backslash need a backslash in front.
    const plain = text.replace(/[\\()]/g, '\\$&');
    return `${colourOf(colour)} rg BT /F1 ${size} Tf ${x} ${height - y} Td (${plain}) Tj ET`;
  });
  return [...drawn, ...written].join('\n');
}

/** A simple PDF in a standard font. Latin letters only. */
export function writePdf(pages: readonly PdfPage[]): Buffer {
  // Objects 1 to 3 are catalogue, page list and font. Each page then takes two, itself and its
  // content: the second page is 6 and its content 7. The order of the list below must fit this.
  const pageId = (index: number) => 4 + index * 2;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${pageId(index)} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    ...pages.flatMap((page, index) => {
      const content = drawing(page);
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${page.width} ${page.height}] ` +
          `/Resources << /Font << /F1 3 0 R >> >> /Contents ${pageId(index) + 1} 0 R >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ];
    }),
  ];
  let text = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    // Counts characters, which equals bytes only because the file is written as latin1.
    const place = text.length;
    text += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  // One more than the objects, for the free entry 0 that opens the table.
  const count = objects.length + 1;
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}`;
  return Buffer.from(
    `${text}${table}trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${text.length}\n%%EOF\n`,
    'latin1',
  );
}
