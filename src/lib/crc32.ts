/** CRC-32 polynomial with its bits reversed. */
const POLYNOMIAL = 0xedb88320;

const TABLE = Uint32Array.from({ length: 256 }, (_, byte) => {
  let value = byte;
  for (let bit = 0; bit < 8; bit += 1) value = value & 1 ? POLYNOMIAL ^ (value >>> 1) : value >>> 1;
  return value;
});

const INITIAL_CRC = 0xffffffff;
const withByte = (crc: number, byte: number) => (TABLE[(crc ^ byte) & 0xff] ?? 0) ^ (crc >>> 8);

/** CRC-32 of the text's UTF-16LE bytes, in hexadecimal without leading zeros. */
export function crc32Utf16(text: string): string {
  let crc = INITIAL_CRC;
  for (let i = 0; i < text.length; i += 1) {
    const unit = text.charCodeAt(i);
    crc = withByte(withByte(crc, unit & 0xff), unit >>> 8);
  }
  return ((crc ^ INITIAL_CRC) >>> 0).toString(16);
}
