import type { User } from '@/api/session/session';

export const MAX_NAME = 80;

export type ProfileEdits = {
  name: string;
  /** A data URI; "" removes the picture, undefined keeps it. */
  picture: string | undefined;
};

export const nameLength = (name: string) => [...name.trim()].length;

export const isValidName = (name: string) => {
  const length = nameLength(name);
  return length >= 1 && length <= MAX_NAME;
};

/**
 * Accounts that signed up by phone are first named after their number; `setup` starts with an empty name
 * instead.
 */
export const startName = (user: User, setup: boolean) =>
  setup && user.name === user.phone ? '' : (user.name ?? '');

export const isEdited = (saved: User, { name, picture }: ProfileEdits) =>
  picture !== undefined || name.trim() !== (saved.name ?? '').trim();

export const shownPicture = (saved: User, { picture }: ProfileEdits) => picture ?? saved.avatar ?? '';

export const nameForInitial = (user: User, typed: string) => typed || user.email || '?';
