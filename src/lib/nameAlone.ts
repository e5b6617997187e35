/** Sites, addresses and numbers to call: dots may stand in "J. R." and "A.J.". */
const CONTACT = /[@/:：]|\.(?!\p{L}(?:[.\s]|$))\S|(?:\p{N}.*){5}/u;

/** As in "Dr.Anna" and "Rahul K.Sharma", with the word behind. */
const SHORT_BEGINNING = /(?:^\p{L}{2,3}\.(?:\p{L}\.)*|(?<!\S)(?:\p{L}\.)+)(\p{L}+)/gu;
/** Short sites mostly end so: "t.me", "bit.ly". "K.Li" is a person. */
const ENDS_SITE =
  /^(?:ai|app|bank|cc|club|co|com|help|info|io|link|live|ly|me|net|online|org|page|pro|shop|site|support|top|vip|xyz)$/i;

const withoutBeginnings = (name: string): string =>
  name.replace(SHORT_BEGINNING, (all, word: string) =>
    ENDS_SITE.test(word) || /^[a-z]{2}$/.test(word) ? all : word,
  );

/**
 * As much of a name as may stand by itself on a page of ours, or in a sentence: all but the end of a long one, or nothing.
 * A stranger's "Your account is locked, call …" would be ours there. Chinese needs few signs for that.
 */
export function nameAlone(name: string): string {
  if (CONTACT.test(withoutBeginnings(name))) return '';
  const longest = /\p{Script=Han}/u.test(name) ? 8 : 24;
  if (name.length <= longest) return name;
  const begun = Array.from(name)
    .slice(0, longest + 1)
    .join('');
  return `${begun.replace(/\s+\S*$|.$/u, '')}…`;
}
