import type { User } from '@/api/session/session';

/** Characters; one outside the basic plane, as most emoji, counts once. */
export const MAX_NAME = 80;

export type ProfileEdits = {
  name: string;
  /** A data address; "" takes the picture away, undefined leaves it. */
  picture: string | undefined;
};

export const nameLength = (name: string) => [...name.trim()].length;

export const isValidName = (name: string) => {
  const length = nameLength(name);
  return length >= 1 && length <= MAX_NAME;
};

/** Accounts that signed up by phone are named after their number until they choose a name. */
export const startName = (user: User, setup: boolean) =>
  setup && user.name === user.phone ? '' : (user.name ?? '');

export const isEdited = (saved: User, { name, picture }: ProfileEdits) =>
  picture !== undefined || name.trim() !== (saved.name ?? '').trim();

export const shownPicture = (saved: User, { picture }: ProfileEdits) => picture ?? saved.avatar ?? '';

/** The letter in place of a picture belongs to the name being typed. */
export const nameForInitial = (user: User, typed: string) => typed || user.email || '?';
