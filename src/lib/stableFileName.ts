function hash(text: string, start: number, factor: number): string {
  let value = start;
  for (let index = 0; index < text.length; index += 1) {
    value = Math.imul(value ^ text.charCodeAt(index), factor);
  }
  return (value >>> 0).toString(36);
}

/** Stored files are found by this name, so the hash must never change. */
export const stableFileName = (text: string) =>
  `${hash(text, 2_166_136_261, 16_777_619)}-${hash(text, 2_654_435_769, 2_246_822_507)}-${text.length}`;
