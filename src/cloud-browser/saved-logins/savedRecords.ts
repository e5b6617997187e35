/*
 * Holds the rules for saved browser data, free of React and requests: which fields each form has,
 * how server data is read, what counts as a change and how a refusal is worded. readAutofill turns
 * the server's answer into the shape that the pages and forms use. In the other direction,
 * loginChanges and autofillChanges reduce typed text to what must be sent, with null for nothing.
 * When a save is refused, refusedKinds extracts the names from the error and refusalText turns
 * them into a message. PART_FIELDS ties these together, as its kinds are used for input, for
 * sending and for matching refusals.
 */
import type {
  AutofillEntry,
  AutofillPart,
  BrowserAutofill,
  SavedBrowserLogin,
} from '@/api/endpoints/devices/cloudBrowser';
import { joinNames } from '@/i18n/joinNames';
import type { TextKey, Translate } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import type { TextInputProps } from '@/ui/text/Text';

/**
 * Used if the server sends no limit, zero or something that isn't a number.
 */
const DEFAULT_MAX_ITEMS = 20;
/**
 * Arrives in the same list as refused field names, so no field may have this kind.
 */
const TOO_MANY = 'limit';

type Field = {
  /** Name of the field for the server, like that of HTML's `autocomplete`. */
  readonly kind: string;
  readonly label: TextKey;
  readonly isOptional?: true;
  /**
   * Restricted to harmless display and keyboard settings, so that a field can't override the value
   * or the handlers that AutofillForm sets.
   */
  readonly inputProps: Pick<
    TextInputProps,
    'keyboardType' | 'maxLength' | 'placeholder' | 'autoCapitalize' | 'secureTextEntry'
  >;
};

const capitalizedWords = (maxLength: number) => ({ maxLength, autoCapitalize: 'words' }) as const;
const capitalLetters = (maxLength: number) => ({ maxLength, autoCapitalize: 'characters' }) as const;
const digits = (maxLength: number) => ({ maxLength, keyboardType: 'number-pad' }) as const;

/**
 * The order matters: it is the order on screen, the path of the keyboard's "next" key and the
 * order of names in refusalText. `kind` must be unique within a part, since typed text and input
 * handles are stored by it.
 */
export const PART_FIELDS: Readonly<Record<AutofillPart, readonly Field[]>> = {
  card: [
    { kind: 'cc-number', label: 'logins.ccNumber', inputProps: digits(23) },
    {
      kind: 'cc-exp',
      label: 'logins.ccExp',
      inputProps: { maxLength: 7, keyboardType: 'numbers-and-punctuation', placeholder: 'MM/YY' },
    },
    { kind: 'cc-name', label: 'logins.ccName', isOptional: true, inputProps: capitalLetters(120) },
    {
      kind: 'cc-csc',
      label: 'logins.ccCsc',
      isOptional: true,
      inputProps: { ...digits(4), secureTextEntry: true },
    },
  ],
  bank: [
    { kind: 'bank-holder', label: 'logins.bankHolder', inputProps: capitalLetters(120) },
    { kind: 'bank-name', label: 'logins.bankName', inputProps: capitalizedWords(120) },
    { kind: 'bank-number', label: 'logins.bankNumber', inputProps: { maxLength: 40 } },
    { kind: 'bank-code', label: 'logins.bankCode', isOptional: true, inputProps: { maxLength: 8 } },
    { kind: 'bank-swift', label: 'logins.bankSwift', isOptional: true, inputProps: { maxLength: 11 } },
  ],
  contact: [
    { kind: 'name', label: 'logins.contactName', inputProps: capitalizedWords(120) },
    { kind: 'tel', label: 'logins.contactTel', inputProps: { maxLength: 30, keyboardType: 'phone-pad' } },
    {
      kind: 'email',
      label: 'logins.contactEmail',
      inputProps: { maxLength: 254, keyboardType: 'email-address' },
    },
    { kind: 'street-address', label: 'logins.contactAddress', inputProps: capitalizedWords(200) },
  ],
};

/**
 * Null means that the route names a login or the overview, so these words can't serve as login
 * ids.
 */
export const readPart = (name: string): AutofillPart | null =>
  name === 'card' || name === 'bank' || name === 'contact' ? name : null;

/** A saved card or bank account. */
export type SavedItem = {
  readonly id: string;
  /** Name that the user has given it; may be empty. */
  readonly label: string;
  /** Such as "Work Visa •••• 4242 · 01/49". */
  readonly text: string;
  readonly isDefault: boolean;
  /** Number of websites that use it. */
  readonly sites: number;
};

/**
 * One type for cards and bank accounts, so that itemOf can read both; `name` is used when there is
 * no brand.
 */
type Entry = NonNullable<BrowserAutofill['cards']>[number] & { name?: string | null };

/**
 * Builds the summary from whatever is present. Label "Work", brand "Visa", last4 "4242" and exp
 * "01/49" give "Work Visa •••• 4242 · 01/49"; without label and exp it is "Visa •••• 4242".
 * Missing values become empty strings or 0, so users of SavedItem need no null checks.
 */
function itemOf(entry: Entry): SavedItem {
  const { id, label, brand, name, last4, exp, sites } = entry;
  const parts = [label, brand || name, last4 && `•••• ${last4}`].filter(Boolean).join(' ');
  return {
    id: id ?? '',
    label: label ?? '',
    text: exp ? `${parts} · ${exp}` : parts,
    isDefault: entry.default === true,
    sites: sites?.length ?? 0,
  };
}

/** Older servers store a single entry, which then is the default. */
const itemsOf = (
  entries: readonly Entry[] | null | undefined,
  singleEntry: Entry | null | undefined,
): SavedItem[] => (entries ?? (singleEntry ? [{ ...singleEntry, default: true }] : [])).map(itemOf);

/**
 * Returns null both for data that hasn't loaded and for a feature that is turned off; callers that
 * must tell these apart have to look at the query. Unlike the two lists, `contact` is a single
 * text, in which empty values are skipped so that no stray " · " appears.
 */
export function readAutofill(data: BrowserAutofill | undefined) {
  if (!data?.enabled) return null;
  return {
    card: itemsOf(data.cards, data.card),
    bank: itemsOf(data.banks, data.bank),
    contact: (data.contact ?? []).flatMap(({ value }) => value || []).join(' · '),
    maxItems: Number(data.max) || DEFAULT_MAX_ITEMS,
  };
}
/**
 * Derived from readAutofill, so a change to what it returns reaches the forms through the type
 * checker.
 */
export type SavedAutofill = NonNullable<ReturnType<typeof readAutofill>>;

/**
 * Leaves out what doesn't apply: an item that isn't the default and is used by no website gives an
 * empty string.
 */
export const itemDetail = (t: Translate, { isDefault, sites }: SavedItem): string =>
  [isDefault && t('logins.default'), sites > 0 && t('logins.cardSites', { count: sites })]
    .filter(Boolean)
    .join(' · ');

type LoginChange = { username?: string; password?: string };

/** Returns what must be saved, or null. Passwords may begin or end with spaces. */
export function loginChanges(
  login: SavedBrowserLogin,
  username: string,
  password: string,
): LoginChange | null {
  const name = username.trim();
  // An empty name is taken as "no change", so a username can be replaced but not removed.
  const isRenamed = name !== '' && name !== (login.username ?? '');
  if (!isRenamed && !password) return null;
  return { ...(isRenamed && { username: name }), ...(password && { password }) };
}

type FormInput = {
  /**
   * May hold blank text or kinds of other parts; autofillChanges filters both out.
   */
  readonly texts: ReadonlyMap<string, string>;
  /**
   * Undefined if the user hasn't touched it, which differs from an empty label.
   */
  readonly label: string | undefined;
  readonly makesDefault: boolean;
};
type AutofillChange = { readonly values: Readonly<Record<string, string>>; readonly entry: AutofillEntry };

/** Returns what must be saved, or null. Fields left empty keep their saved text. */
export function autofillChanges(
  part: AutofillPart,
  item: SavedItem | undefined,
  { texts, label, makesDefault }: FormInput,
): AutofillChange | null {
  // Walks the fields of the part rather than the typed texts, so only known kinds are sent. Text
  // of spaces alone counts as empty: " " is skipped, " 4242 " becomes "4242".
  const filledFields = PART_FIELDS[part].flatMap(({ kind }) => {
    const text = texts.get(kind)?.trim();
    return text ? [[kind, text] as const] : [];
  });
  const newLabel = label?.trim();
  // For a new item the comparison is with "", so a label typed and then cleared is no change. For
  // an item labelled "Work", "" is one, and the empty label is sent to remove it.
  const isLabelChanged = newLabel !== undefined && newLabel !== (item?.label ?? '');
  if (!filledFields.length && !isLabelChanged && !makesDefault) return null;
  // Properties that don't apply are left out instead of being set to undefined or false. A new
  // card made the default gives the entry { default: true }, without an id.
  return {
    values: Object.fromEntries(filledFields),
    entry: {
      ...(item && { id: item.id }),
      ...(isLabelChanged && { label: newLabel }),
      ...(makesDefault && { default: true }),
    },
  };
}

/** Names of the fields that the server refused, or "limit" if too many entries are saved. */
export function refusedKinds(failure: unknown): readonly string[] {
  // Only status 422 with a readable body names fields. Other failures give an empty list, which
  // refusalText words as a general error.
  if (!isRecord(failure) || failure.status !== 422 || !isRecord(failure.responseBody)) return [];
  const { detail } = failure.responseBody;
  const invalid = isRecord(detail) ? detail.invalid : null;
  // The content comes from the server unchecked, so a single text instead of a list is ignored and
  // list entries are converted to strings.
  return Array.isArray(invalid) ? invalid.map(String) : [];
}

/**
 * `part` is absent for the login form, which has no entry in PART_FIELDS.
 */
type Refusal = { part?: AutofillPart; maxItems: number; language: string };

/**
 * Checks the limit first, so it wins over refused fields in the same answer. Filtering the form's
 * own fields then drops unknown names and fixes the order: "cc-exp", "cc-number" is reported as
 * card number, then expiry.
 */
export function refusalText(t: Translate, refused: readonly string[], { part, maxItems, language }: Refusal) {
  if (refused.includes(TOO_MANY)) return t('logins.limit', { count: maxItems });
  const fields = part ? PART_FIELDS[part].filter(({ kind }) => refused.includes(kind)) : [];
  // Reached if there is no part, nothing was refused or the names belong to another form, such as
  // "email" for a card.
  if (!fields.length) return t('errors.generic');
  return t('logins.invalid', {
    fields: joinNames(
      fields.map(({ label }) => t(label)),
      language,
    ),
  });
}
