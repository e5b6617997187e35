const LONE_SURROGATES = /[\ud800-\udbff](?![\udc00-\udfff])|(?<![\ud800-\udbff])[\udc00-\udfff]/g;

/** Texts from outside may end in half a surrogate pair, on which `encodeURIComponent` throws. */
export const withoutLoneSurrogates = (text: string): string => text.replace(LONE_SURROGATES, '\ufffd');

export const encodeUriPart = (text: string): string => encodeURIComponent(withoutLoneSurrogates(text));

/** Returns an invalid part unchanged. */
export function decodeUriPart(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}

/** Decodes non-ASCII letters for display. Spaces stay "%20", because a copied URL would end at a space. */
export const readableAddress = (address: string): string =>
  address.replace(/(?:%[89a-f][0-9a-f])+/gi, decodeUriPart);
