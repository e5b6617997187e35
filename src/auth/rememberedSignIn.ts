/*
 * Keeps three things about signing in on the device: a phone number, the kind of contact used and
 * the form as typed so far. The number and the form are written with the time of writing, and
 * their read functions ignore an entry that has grown too old; such an entry stays in storage
 * until it is overwritten or removed. A failed storage read is handled like a missing entry.
 */
import { parseJson } from '@/lib/parseJson';
import { number, oneOf, type Read, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const PHONE_KEY = 'duriv.auth.signupPhone';
const CONTACT_KIND_KEY = 'duriv.auth.via';
const FORM_KEY = 'duriv.auth.form';
const PHONE_VALID_MS = 24 * 60 * 60_000;
const FORM_VALID_MS = 60 * 60_000;

type TypedPhone = { cc: string; value: string };

const readPhone = record({ cc: text, value: text, at: number });
export type ContactKind = 'email' | 'phone';

/**
 * For a number without an account: after the user has signed up by e-mail, the phone field is filled with
 * this number.
 */
export const rememberSignupPhone = (phone: TypedPhone): Promise<void> =>
  keyValueStorage.setItem(PHONE_KEY, JSON.stringify({ ...phone, at: Date.now() }));

export async function signupPhone(): Promise<TypedPhone | undefined> {
  const stored = readPhone(parseJson((await keyValueStorage.getItem(PHONE_KEY).catch(() => null)) ?? ''));
  // An entry that is exactly 24 hours old (86,400,000 ms) no longer counts. The time stamp is left
  // out of the result, as callers need only the number.
  return stored && Date.now() - stored.at < PHONE_VALID_MS
    ? { cc: stored.cc, value: stored.value }
    : undefined;
}

export const forgetSignupPhone = () => keyValueStorage.removeItem(PHONE_KEY).catch(() => {});

export function rememberSignInVia(kind: ContactKind) {
  keyValueStorage.setItem(CONTACT_KIND_KEY, kind).catch(() => {});
}

/**
 * The kind has no age limit. Stored text other than the two known kinds gives undefined.
 */
export async function lastSignInVia(): Promise<ContactKind | undefined> {
  const kind = await keyValueStorage.getItem(CONTACT_KIND_KEY).catch(() => null);
  return kind === 'email' || kind === 'phone' ? kind : undefined;
}

const readForm = record({
  tab: oneOf('code', 'password'),
  way: oneOf('email', 'phone'),
  region: text,
  email: text,
  phone: text,
  account: text,
});
export type TypedSignIn = Read<typeof readForm>;

const readStoredForm = record({ at: number, form: readForm });

/** Stored on the device, because Android may end the app while the user reads the code in another app. */
export function keepTypedSignIn(form: TypedSignIn) {
  // The tab, way and region alone aren't worth keeping. Removing the entry, rather than just not
  // writing, stops an earlier form from coming back after the user has emptied the fields.
  if (!form.email && !form.phone && !form.account) return forgetTypedSignIn();
  return keyValueStorage.setItem(FORM_KEY, JSON.stringify({ at: Date.now(), form })).catch(() => {});
}

export async function typedSignIn(): Promise<TypedSignIn | null> {
  const stored = readStoredForm(parseJson((await keyValueStorage.getItem(FORM_KEY).catch(() => null)) ?? ''));
  return stored && Date.now() - stored.at < FORM_VALID_MS ? stored.form : null;
}

export const forgetTypedSignIn = () => keyValueStorage.removeItem(FORM_KEY).catch(() => {});
