/*
 * Builds zip archives in memory: flat ones with any number of notes, and a nested one with
 * folders, a PDF and an entry marked as encrypted. Nested objects become folders, and the fixed
 * modification time keeps the current time out of the entries.
 */
import { strToU8, zipSync } from 'fflate';
import { handbook } from './documents';

const SECRET = 'keys.txt';

/** An archive with this many notes, for singular and plural. */
export const notes = (count: number): Uint8Array =>
  zipSync(
    Object.fromEntries(
      Array.from({ length: count }, (_, place) => [`note ${place + 1}.txt`, strToU8('Calm water.\n')]),
    ),
    { mtime: new Date(2026, 0, 2, 9) },
  );

export function logbooks(): Uint8Array {
  // For day 3 the index is 2, which gives 14 % 12 = 2 boats and wind 3.
  const days = Object.fromEntries(
    Array.from({ length: 31 }, (_, day) => [
      `day ${day + 1}.txt`,
      strToU8(`Day ${day + 1}\n\n${(day * 7) % 12} boats came in, wind ${1 + (day % 7)}.\n`),
    ]),
  );
  const content = zipSync(
    {
      'README.md': strToU8('# Logbooks\n\nOne folder a year, one a month.\n'),
      2025: { December: days, 'summary.csv': strToU8('month,boats\nNovember,81\nDecember,64\n') },
      2026: {
        January: {
          'day 1.txt': strToU8('Day 1\n\nNobody came.\n'),
          Makefile: strToU8('# Ask the harbour\nboats:\n\tcount *.txt\n'),
        },
      },
      documents: { 'handbook.pdf': handbook() },
      [SECRET]: strToU8('Not for everybody'),
    },
    { mtime: new Date(2026, 0, 2, 9) },
  );
  // The library can't encrypt: setting the flags is enough for readers to ask for a password.
  const bytes = Buffer.from(content);
  // A zip names each entry twice, in a local header and in the central directory, with flags and
  // name at different offsets. Both copies are marked because a reader may consult either.
  for (const [head, toFlags, toName] of [
    ['PK\x03\x04', 6, 30],
    ['PK\x01\x02', 8, 46],
  ] as const) {
    for (let at = bytes.indexOf(head, 0, 'latin1'); at >= 0; at = bytes.indexOf(head, at + 4, 'latin1')) {
      // The search stops at the headers of all entries, so the name decides which one is changed.
      if (bytes.toString('latin1', at + toName, at + toName + SECRET.length) !== SECRET) continue;
      // Bit 0 means encrypted; the other flags keep their values.
      bytes.writeUInt16LE(bytes.readUInt16LE(at + toFlags) | 1, at + toFlags);
    }
  }
  return bytes;
}
