/*
 * Turns parsed JSON of unknown shape into a user or null. A known field of the wrong type is
 * dropped on its own, while fields without a test are kept; only a missing or unusable id rejects
 * the whole account.
 */
import { isRecord } from '@/lib/isRecord';

/** Stored as the server sends it, including fields that aren't listed here. */
export type User = {
  id: string;
  name?: string | null;
  avatar?: string | null;
  email?: string | null;
  phone?: string | null;
  username?: string | null;
  account_id?: string | null;
  has_password?: boolean | null;
  profile_completed?: boolean | null;
  global_site?: boolean | null;
  /** "cn" if the account's data is stored on the mainland site. */
  data_home?: string | null;
  preferred_model?: string | null;
  preferred_reasoning_effort?: string | null;
  social_providers?: readonly string[] | null;
};

const isText = (value: unknown) => typeof value === 'string';
const isFlag = (value: unknown) => typeof value === 'boolean';

/**
 * A map doesn't find inherited names such as `constructor`, as a plain object would. The
 * `satisfies` clause stops compilation until a new field of `User` has a test here.
 */
const fieldTests: ReadonlyMap<string, (value: unknown) => boolean> = new Map(
  Object.entries({
    name: isText,
    avatar: isText,
    email: isText,
    phone: isText,
    username: isText,
    account_id: isText,
    has_password: isFlag,
    profile_completed: isFlag,
    global_site: isFlag,
    data_home: isText,
    preferred_model: isText,
    preferred_reasoning_effort: isText,
    social_providers: (value: unknown) => Array.isArray(value) && value.every(isText),
  } satisfies { [Field in keyof Omit<User, 'id'>]-?: (value: unknown) => boolean }),
);

export function readUser(value: unknown): User | null {
  if (!isRecord(value)) return null;
  const isValidField = ([name, member]: [string, unknown]) =>
    member === null || (fieldTests.get(name)?.(member) ?? true);
  // `{ id: 'a', name: 5, tier: 'pro' }` becomes `{ id: 'a', tier: 'pro' }`.
  const user = Object.fromEntries(Object.entries(value).filter(isValidField));
  return hasId(user) ? user : null;
}

/**
 * The table has no test for `id`, so its type is checked here.
 */
const hasId = (user: Record<string, unknown>): user is User => typeof user.id === 'string' && user.id !== '';
