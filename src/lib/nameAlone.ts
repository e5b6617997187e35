import { asItLooks } from './lookAlikes';
import { namesSite } from './namesSite';

/** Addresses and numbers to call. */
const CONTACT = /[@:]|(?:\p{N}.*){5}/u;

/** As in "Dr.Anna", "Rahul K.Sharma" and "dipl.ing", with the word behind. */
const SHORT_BEGINNING =
  /(?:^(?!www)\p{L}{2,3}\.(?:\p{L}\.)*|(?<!\S)(?:\p{L}\.|[Dd]ipl\.)+)([\p{Lu}\p{Ll}]+)/gu;
/** Short sites mostly end so: "t.me", "bit.ly". "K.Li" is a person. */
const ENDS_SITE =
  /^(?:ai|app|bank|cc|club|co|com|help|info|io|link|live|ly|me|net|online|org|page|pro|shop|site|support|top|vip|xyz)$/;

const withoutBeginnings = (name: string): string =>
  name.replace(SHORT_BEGINNING, (all, word: string) =>
    ENDS_SITE.test(asItLooks(word)) || /^[a-z]{2}$/.test(word) ? all : word,
  );

const LONGEST = 24;

/** Each letter with the room that it takes: one in Chinese says as much as three others. */
const slotsOf = (name: string): string[] =>
  Array.from(name).flatMap((letter) => (/\p{Script=Han}/u.test(letter) ? [letter, '', ''] : letter));

/**
 * As much of a name as may stand by itself on a page of ours, or in a sentence: all but the end of a long one, or nothing.
 * A stranger's "Your account is locked, call …" would be ours there.
 */
export function nameAlone(name: string): string {
  // Some dots are other signs.
  const read = withoutBeginnings(name.normalize('NFKC'));
  if (CONTACT.test(read) || namesSite(read, false)) return '';
  const slots = slotsOf(name);
  if (slots.length <= LONGEST) return name;
  const begun = slots.slice(0, LONGEST + 1).join('');
  return `${begun.replace(/\s+\S*$|.$/u, '')}…`;
}
