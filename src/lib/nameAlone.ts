/** Sites, addresses and numbers to call: dots may stand in "J. R." and "A.J.". */
const CONTACT = /[@/:：]|\.(?!\p{L}(?:[.\s]|$))\S|(?:\p{N}.*){5}/u;

/**
 * As much of a name as may stand by itself on a page of ours, or in a sentence: all but the end of a long one, or nothing.
 * A stranger's "Your account is locked, call …" would be ours there. Chinese needs few signs for that.
 */
export function nameAlone(name: string): string {
  if (CONTACT.test(name)) return '';
  const longest = /\p{Script=Han}/u.test(name) ? 8 : 24;
  if (name.length <= longest) return name;
  const begun = Array.from(name)
    .slice(0, longest + 1)
    .join('');
  return `${begun.replace(/\s+\S*$|.$/u, '')}…`;
}
