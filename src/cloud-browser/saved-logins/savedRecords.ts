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

const USUAL_MOST = 20;
const LIMIT = 'limit';

type Field = {
  readonly kind: string;
  readonly label: TextKey;
  readonly isOptional?: true;
  readonly typing: Pick<
    TextInputProps,
    'keyboardType' | 'maxLength' | 'placeholder' | 'autoCapitalize' | 'secureTextEntry'
  >;
};

const words = (maxLength: number) => ({ maxLength, autoCapitalize: 'words' }) as const;
const capitals = (maxLength: number) => ({ maxLength, autoCapitalize: 'characters' }) as const;
const digits = (maxLength: number) => ({ maxLength, keyboardType: 'number-pad' }) as const;

export const PART_FIELDS: Readonly<Record<AutofillPart, readonly Field[]>> = {
  card: [
    { kind: 'cc-number', label: 'logins.ccNumber', typing: digits(23) },
    {
      kind: 'cc-exp',
      label: 'logins.ccExp',
      typing: { maxLength: 7, keyboardType: 'numbers-and-punctuation', placeholder: 'MM/YY' },
    },
    { kind: 'cc-name', label: 'logins.ccName', isOptional: true, typing: capitals(120) },
    {
      kind: 'cc-csc',
      label: 'logins.ccCsc',
      isOptional: true,
      typing: { ...digits(4), secureTextEntry: true },
    },
  ],
  bank: [
    { kind: 'bank-holder', label: 'logins.bankHolder', typing: capitals(120) },
    { kind: 'bank-name', label: 'logins.bankName', typing: words(120) },
    { kind: 'bank-number', label: 'logins.bankNumber', typing: { maxLength: 40 } },
    { kind: 'bank-code', label: 'logins.bankCode', isOptional: true, typing: { maxLength: 8 } },
    { kind: 'bank-swift', label: 'logins.bankSwift', isOptional: true, typing: { maxLength: 11 } },
  ],
  contact: [
    { kind: 'name', label: 'logins.contactName', typing: words(120) },
    { kind: 'tel', label: 'logins.contactTel', typing: { maxLength: 30, keyboardType: 'phone-pad' } },
    {
      kind: 'email',
      label: 'logins.contactEmail',
      typing: { maxLength: 254, keyboardType: 'email-address' },
    },
    { kind: 'street-address', label: 'logins.contactAddress', typing: words(200) },
  ],
};

export const partNamed = (name: string): AutofillPart | null =>
  name === 'card' || name === 'bank' || name === 'contact' ? name : null;

export type SavedItem = {
  readonly id: string;
  readonly label: string;
  readonly text: string;
  readonly isDefault: boolean;
  readonly sites: number;
};

type Entry = NonNullable<BrowserAutofill['cards']>[number] & { name?: string | null };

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
const itemsOf = (many: readonly Entry[] | null | undefined, one: Entry | null | undefined): SavedItem[] =>
  (many ?? (one ? [{ ...one, default: true }] : [])).map(itemOf);

export function readAutofill(data: BrowserAutofill | undefined) {
  if (!data?.enabled) return null;
  return {
    card: itemsOf(data.cards, data.card),
    bank: itemsOf(data.banks, data.bank),
    contact: (data.contact ?? []).flatMap(({ value }) => value || []).join(' · '),
    most: Number(data.max) || USUAL_MOST,
  };
}
export type SavedAutofill = NonNullable<ReturnType<typeof readAutofill>>;

export const itemDetail = (t: Translate, { isDefault, sites }: SavedItem): string =>
  [isDefault && t('logins.default'), sites > 0 && t('logins.cardSites', { count: sites })]
    .filter(Boolean)
    .join(' · ');

type LoginChange = { username?: string; password?: string };

/** Passwords may begin or end with spaces. */
export function loginChange(
  login: SavedBrowserLogin,
  username: string,
  password: string,
): LoginChange | null {
  const name = username.trim();
  const isRenamed = name !== '' && name !== (login.username ?? '');
  if (!isRenamed && !password) return null;
  return { ...(isRenamed && { username: name }), ...(password && { password }) };
}

type Typed = {
  readonly texts: ReadonlyMap<string, string>;
  readonly label: string | undefined;
  readonly makesDefault: boolean;
};
type AutofillChange = { readonly values: Readonly<Record<string, string>>; readonly entry: AutofillEntry };

export function autofillChange(
  part: AutofillPart,
  item: SavedItem | undefined,
  { texts, label, makesDefault }: Typed,
): AutofillChange | null {
  const filled = PART_FIELDS[part].flatMap(({ kind }) => {
    const text = texts.get(kind)?.trim();
    return text ? [[kind, text] as const] : [];
  });
  const name = label?.trim();
  const isNamed = name !== undefined && name !== (item?.label ?? '');
  if (!filled.length && !isNamed && !makesDefault) return null;
  return {
    values: Object.fromEntries(filled),
    entry: {
      ...(item && { id: item.id }),
      ...(isNamed && { label: name }),
      ...(makesDefault && { default: true }),
    },
  };
}

/** Names of the fields that the server refused, or "limit" if too many entries are saved. */
export function refusedKinds(failure: unknown): readonly string[] {
  if (!isRecord(failure) || failure.status !== 422 || !isRecord(failure.responseBody)) return [];
  const { detail } = failure.responseBody;
  const invalid = isRecord(detail) ? detail.invalid : null;
  return Array.isArray(invalid) ? invalid.map(String) : [];
}

type Refusal = { part: AutofillPart | null; most: number; language: string };

export function refusalText(t: Translate, refused: readonly string[], { part, most, language }: Refusal) {
  if (refused.includes(LIMIT)) return t('logins.limit', { count: most });
  const fields = part ? PART_FIELDS[part].filter(({ kind }) => refused.includes(kind)) : [];
  if (!fields.length) return t('errors.generic');
  return t('logins.invalid', {
    fields: joinNames(
      fields.map(({ label }) => t(label)),
      language,
    ),
  });
}
