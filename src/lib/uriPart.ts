const HALF_CHARACTERS = /[\ud800-\udbff](?![\udc00-\udfff])|(?<![\ud800-\udbff])[\udc00-\udfff]/g;

/** Texts from outside may be cut inside a character. What is left of it can't be written into an address. */
export const withoutHalves = (text: string): string => text.replace(HALF_CHARACTERS, '\ufffd');

/** A text as a part of an address. */
export const uriPart = (text: string): string => encodeURIComponent(withoutHalves(text));

/** What such a part says. One that was never written that way says itself. */
export function readUriPart(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}

/** Names in other scripts are read as such. A blank stays "%20": it would end the address wherever it is copied to. */
export const readableAddress = (address: string): string =>
  address.replace(/(?:%[89a-f][0-9a-f])+/gi, readUriPart);
