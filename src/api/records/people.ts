import { isNamedLikeUs, readsLikeOurs } from '@/i18n/productNames';
import { holdsRole, isRoleAccount, readsLikeRole } from '@/i18n/roleNames';
import { t } from '@/i18n/translation';
import { asItLooks, STROKES } from '@/lib/lookAlikes';
import { memoizeText } from '@/lib/memoizeText';
import { nameAlone } from '@/lib/nameAlone';
import { namesContact } from '@/lib/namesContact';
import { id, list, nameText, type Read, type Reader, record, text } from '@/lib/readers';
import { skeleton } from '@/lib/skeleton';

/** A user of the service as others see them. */
export const person = record({ user_id: id }, { name: nameText, avatar: text, username: text });
export type Person = Read<typeof person>;

export type Named = {
  readonly id?: string | null;
  readonly user_id?: string | null;
  readonly name?: string | null;
  readonly username?: string | null;
  /** Of the service itself. */
  readonly official?: boolean | null;
};

/** Enough of an id to tell two people apart. */
const ID_LETTERS = 6;

/** Without signs around them, unless there is nothing else. Many scripts write vowels as marks. */
const seenLetters = memoizeText((name) => {
  const seen = name.replace(/\p{Default_Ignorable_Code_Point}/gu, '');
  return (
    asItLooks(seen)
      .normalize('NFKD')
      .replaceAll('0', 'o')
      .replaceAll('ł', 'l')
      .replaceAll('ø', 'o')
      .replaceAll('vv', 'w')
      .replace(/[^\p{L}\p{M}\p{N}]\p{M}*|ـ|(?<=[a-z\p{Script=Arabic}])\p{M}+/gu, '') || seen
  );
});

const STROKE = new RegExp(`[IlΙІӀ${STROKES}]`, 'g');

/** Names that share one of these are taken for each other: "AIice" for "Alice", but not "Elia" for "Ella". */
function looksOf(name: string): string[] {
  const drawn = name.normalize('NFKC').replaceAll('rn', 'm');
  const letters = drawn.replace(/[^\p{L}\p{M}\p{N}]/gu, '');
  // Skeletons have capitals, and are compared only with each other: "Ian" has that of "lan".
  const drawnAlike = `= ${skeleton(letters) || name}`;
  return [seenLetters(drawn), seenLetters(drawn.replace(STROKE, '1')), drawnAlike];
}

/** "Me: …" among messages is the reader. */
export const readsLikeReader = (name: string): boolean =>
  [t('common.me'), t('search.you')].some((word) => seenLetters(word) === seenLetters(name));

const idOf = ({ id, user_id }: Named): string => user_id || id || '';

/** As the service calls whoever has chosen no user name: friends look for it, and compare it. */
const GIVEN = /^qel_(?=[\da-f]{8}$)/;

/** Of "Ben · @qel_dc343430", only the name can pose as one of ours. */
const withoutGiven = (name: string, username: Named['username']): string =>
  username && GIVEN.test(username) ? name.replace(`@${username}`, '') : name;

/** Whether a name says that it is us, our assistant or its makers. */
const posesAsUs = (name: string): boolean => isNamedLikeUs(name) || readsLikeRole(name);

/** A user name begins with a letter: this one passes for a zero or a one. */
const LIKE_NUMBER = /^[oil][\d_-]+$/i;

/** Whether a user name itself is like ours, or like a number. Beside a name that poses as ours, even a number behind "qel" would be. */
function isPosing(username: string, name: string): boolean {
  const isLikeOurs = readsLikeOurs(username) || isRoleAccount(username) || LIKE_NUMBER.test(username);
  const itself = withoutGiven(name, username).replace(/^@\S+ · /, '');
  // "@qelpay" would vouch for "QELPAY".
  if (posesAsUs(itself)) return isLikeOurs || readsLikeOurs(username.toUpperCase()) || holdsRole(username);
  return isLikeOurs && !(GIVEN.test(username) && !readsLikeRole(username.replace(GIVEN, '')));
}

/**
 * What nobody else is called: "IiIly" would read as "lilly", but the service knows no capitals. Its own account has none,
 * since this always means a person.
 */
function userNameOf({ name, username: typed, official, ...ids }: Named): string {
  const username = typed?.toLowerCase();
  const letters = idOf(ids).slice(0, ID_LETTERS);
  const own = username && !(letters && isPosing(username, name ?? '')) ? username : letters;
  return own && !official ? `@${own}` : '';
}

/** Whether a name holds a user name like those that the app adds, and another one than the person's own. */
const holdsOthers = (name: string, own: string): boolean =>
  own !== '' &&
  (name.normalize('NFKC').match(/(?<![\p{L}\p{N}])@\S+/gu) ?? []).some((userName) => userName !== own);

/** A number or mail address is no name: nobody has checked whose it is. The user name stands in its place. */
export function nameButContact(person: Named): string {
  const name = person.name ?? '';
  const userName = userNameOf(person);
  const isContact = !person.official && namesContact(name.replace(userName, ''));
  return isContact ? userName || '—' : name;
}

/**
 * Who is called like us, our assistant, its makers or the reader, or by somebody else's user name, is named by their own first: no
 * long name can push it out of sight.
 */
export function personName(person: Named): string {
  const { username, official } = person;
  const name = nameButContact(person);
  // Of a name in signs that show nothing, nothing is left.
  if (!name) return username ? `@${username.toLowerCase()}` : '';
  const userName = userNameOf(person);
  const misleads =
    posesAsUs(withoutGiven(name, username)) || readsLikeReader(name) || holdsOthers(name, userName);
  if (official || !misleads) return name;
  return userName ? `${userName} · ${name}` : `@${name}`;
}

/** Reads somebody with the name that others are to see. */
export const toldApart =
  <T extends Named>(read: Reader<T>): Reader<T> =>
  (value) => {
    const known = read(value);
    const name = known && personName(known);
    return known && name && name !== known.name ? { ...known, name } : known;
  };

/** Longer ones may fill a line: whatever follows them would be out of sight. */
const SHORT_NAME = 12;

const inOrder = (name: string, userName: string): readonly [string, string] =>
  name.length > SHORT_NAME ? [userName, name] : [name, userName];
const withUserName = (name: string, userName: string): string => inOrder(name, userName).join(' · ');

/** For places where the user name has a line of its own, whatever the name is. There, only we can say who we are. */
export function inTwoLines(person: Named): { name: string; userName: string } {
  const name = nameButContact(person).trim();
  if (person.official) return { name, userName: t('friendProfile.official') };
  const userName = userNameOf(person);
  if (!userName) return { name, userName };
  const alone = name.replace(`${userName} · `, '').replace(` · ${userName}`, '');
  // Only the line below names accounts: "Ben · @ben_01" may be somebody else.
  return { name: alone.replace(/(?<![\p{L}\p{N}])[@＠﹫](?=\S)/gu, ''), userName };
}

/** For sentences of ours, to which a name might add: "Nobody but you" asked for this. */
export function nameInSentence(person: Named): string {
  const { name, userName } = inTwoLines(person);
  const alone = nameAlone(name);
  if (!alone || !userName) return userName || name;
  const [first, second] = inOrder(alone, userName);
  return `${first} (${second})`;
}

/** Whether it is this very name with a user name beside it. */
export const isToldApart = (shown: string, name: string): boolean =>
  shown.startsWith(`${name} · @`) || (shown.startsWith('@') && shown.endsWith(` · ${name}`));

/** Names people among others: whoever is called like another one of them goes by the user name, too. */
export function namesAmong(people: readonly Named[]): (person: Named) => string {
  const idsOf = new Map<string, Set<string>>();
  for (const one of people) {
    for (const look of looksOf(one.name ?? '')) {
      idsOf.set(look, (idsOf.get(look) ?? new Set()).add(idOf(one)));
    }
  }
  return (person) => {
    const { name } = person;
    if (!name) return '';
    const alike = looksOf(name).flatMap((look) => [...(idsOf.get(look) ?? [])]);
    const isOnly = alike.every((one) => one === idOf(person));
    const userName = userNameOf(person);
    return isOnly || !userName ? name : withUserName(name, userName);
  };
}

/** The same for their records. */
export function namedAmong(people: readonly Named[]): <T extends Named>(person: T) => T & { name: string } {
  const nameOf = namesAmong(people);
  return (person) => ({ ...person, name: nameOf(person) });
}

/** Reads people in a list, each apart from the others. */
export const peopleApart =
  <T extends Named>(read: Reader<T>): Reader<readonly T[]> =>
  (value) => {
    const people = list(toldApart(read))(value);
    return people?.map(namedAmong(people));
  };

/** A name without the person that it belongs to. */
export const personCalled: Reader<string> = (value) => {
  const name = nameText(value);
  // What no name stands at may be taken for ours.
  return name === '' && value !== '' ? '—' : name && personName({ name });
};
