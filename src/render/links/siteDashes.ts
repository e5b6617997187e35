/** Words that are an address, up to the end of its site. */
const SITE = /^(?=\S+\.)(?:https?:\/\/)?[\w.@+-]+/i;

/**
 * The words of a link and the dashes of its site in turn, each with the letters beside it. Lines end behind dashes, and
 * "bank.com" below "https://my-" would read as another site.
 */
export function partedAtDashes(words: string): readonly string[] {
  const [site = ''] = SITE.exec(words) ?? [];
  const parts = site.split(/([^-]?-[^-]?)/);
  return [...parts.slice(0, -1), parts.at(-1) + words.slice(site.length)];
}

/**
 * The same for native text, by signs that nobody sees. Android ends lines before the dashes of whatever it knows as an
 * address; that of a site no longer is one behind the first of these signs.
 */
export function gluedSite(words: string): string {
  const parts = partedAtDashes(words);
  if (parts.length === 1) return words;
  return parts
    .map((part, place) => (place % 2 ? part.replace('-', '-\u2060') : part))
    .join('')
    .replace('//', '//\u200b');
}

/** As it was written, for what is copied. */
export const unglued = (text: string): string => text.replace(/(\/\/)\u200b|(-)\u2060/g, '$1$2');
