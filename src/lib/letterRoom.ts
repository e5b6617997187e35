const WIDE_LETTER = /[\u1100-\u11ff\u2010-\u{10ffff}]/u;

/** How many Latin letters take the room of a text: Chinese letters, signs and emojis take that of two. */
export function roomOf(text: string): number {
  let room = 0;
  for (const letter of text) room += WIDE_LETTER.test(letter) ? 2 : 1;
  return room;
}
