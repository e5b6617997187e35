import { isRecord } from '@/lib/isRecord';

/** The signed-in account, kept as the server sends it: members that we don't name here stay with it. */
export type User = {
  id: string;
  name?: string | null;
  avatar?: string | null;
  email?: string | null;
  phone?: string | null;
  username?: string | null;
  /** Shown to others. */
  account_id?: string | null;
  has_password?: boolean | null;
  /** False until the first sign-in has been completed with name and picture. */
  profile_completed?: boolean | null;
  /** The account chose the international site. */
  global_site?: boolean | null;
  /** "cn" when the account's data lives on the mainland site. */
  data_home?: string | null;
  preferred_model?: string | null;
  preferred_reasoning_effort?: string | null;
  social_providers?: readonly string[] | null;
};

const isText = (value: unknown) => typeof value === 'string';
const isFlag = (value: unknown) => typeof value === 'boolean';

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

/** Reads an account record of the server or of the device. Members of the wrong type are left out. */
export function readUser(value: unknown): User | null {
  if (!isRecord(value)) return null;
  const fits = ([name, member]: [string, unknown]) =>
    member === null || (fieldTests.get(name)?.(member) ?? true);
  const user = Object.fromEntries(Object.entries(value).filter(fits));
  return hasId(user) ? user : null;
}

const hasId = (user: Record<string, unknown>): user is User => typeof user.id === 'string' && user.id !== '';
