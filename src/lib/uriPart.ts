const HALF_CHARACTERS = /[\ud800-\udbff](?![\udc00-\udfff])|(?<![\ud800-\udbff])[\udc00-\udfff]/g;

/** A text as a part of an address. Texts from outside may be cut inside a character, which can't be written. */
export const uriPart = (text: string): string => encodeURIComponent(text.replace(HALF_CHARACTERS, '\ufffd'));

/** What such a part says. One that was never written that way says itself. */
export function readUriPart(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}
