import { readsLikeOurs } from '@/i18n/productNames';
import { called, id, type Read, type Reader, record, text } from '@/lib/readers';

/** A user of the service as others see them. */
export const person = record({ user_id: id }, { name: called, avatar: text, username: text });
export type Person = Read<typeof person>;

type Named = {
  readonly id?: string | null;
  readonly user_id?: string | null;
  readonly name?: string | null;
  readonly username?: string | null;
  /** Of the service itself. */
  readonly official?: boolean | null;
};

/** Enough of an id to tell two people apart. */
const ID_LETTERS = 6;

/** Who is called like us or our assistant is named by the user name first: no long name can push it out of sight. */
export function personName({ id, user_id, name, username, official }: Named): string {
  if (!name || official || !readsLikeOurs(name)) return name ?? '';
  const letters = (user_id || id || '').slice(0, ID_LETTERS);
  // A user name may be like ours, too.
  const userName = username && !(letters && readsLikeOurs(username)) ? username : letters;
  return userName ? `@${userName} · ${name}` : `@${name}`;
}

/** Reads somebody with the name that others are to see. */
export const toldApart =
  <T extends Named>(read: Reader<T>): Reader<T> =>
  (value) => {
    const known = read(value);
    const name = known && personName(known);
    return known && name && name !== known.name ? { ...known, name } : known;
  };

/** A name without the person that it belongs to. */
export const personCalled: Reader<string> = (value) => {
  const name = called(value);
  return name && personName({ name });
};
