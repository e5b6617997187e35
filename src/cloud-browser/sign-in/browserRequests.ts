/*
 * Turns a web page's request for input into what the app shows: the page's host, the outcome as a
 * sentence, and the settings of each text input. The functions are pure and keep no state. Host,
 * security and the address without its query come from one choice of address, so they describe the
 * same page. Values that come from the page are looked up in tables, and an unknown one falls back
 * to a plain text field.
 */
import type { KeyboardTypeOptions } from 'react-native';
import type { BrowserLoginField, BrowserLoginRequest } from '@/api/records/browserRequest';
import type { Translate } from '@/i18n/translation';
import { oneLine } from '@/lib/oneLine';
import { parseUrl } from '@/lib/parseUrl';
import type { TextInputProps } from '@/ui/text/Text';

const pageUrlOf = ({ url, origin }: BrowserLoginRequest) =>
  [url, origin].map((address) => parseUrl(address ?? '')).find((parsed) => parsed?.host);

export const hostOfPage = (card: BrowserLoginRequest): string => pageUrlOf(card)?.host ?? '';

/**
 * A request without a usable address counts as not secure.
 */
export const isSecurePage = (card: BrowserLoginRequest): boolean => pageUrlOf(card)?.protocol === 'https:';

/** Identifies the web page that sent the request. The URL's query is left out, as it may differ each time. */
export function urlWithoutQuery(card: BrowserLoginRequest): string {
  const url = pageUrlOf(card);
  return url ? url.origin + url.pathname : '';
}

/**
 * Unlike `hostOfPage`, this prefers the text in the request, so it may be a whole origin with its
 * scheme.
 */
export const nameOfSite = (card: BrowserLoginRequest): string => card.host || card.origin || hostOfPage(card);

/** Icon fonts write icons as words, such as "arrow_back", which aren't part of a button's label. */
const ICON_WORDS = new RegExp(
  `\\b(${[
    'arrow_(forward|back)(_ios)?',
    'arrow_(upward|downward|outward)',
    'keyboard_arrow_(right|left|up|down)',
    'chevron_(right|left)',
    'expand_(more|less)',
    'play_arrow',
    'auto_awesome',
    'shopping_cart',
    'check_circle',
    'more_(horiz|vert)',
    'open_in_new',
    'navigate_(next|before)',
    'file_(upload|download)',
  ].join('|')})\\b`,
  'gi',
);
/**
 * Anchored at both ends, so "+ Add" keeps its plus sign while "→" alone counts as no label. An
 * empty string matches as well.
 */
const ONLY_ARROWS = /^[→←↑↓↗↘➜➔➤▶►✓✔×✕+\s]*$/u;

/** Label of a web page's button, without icons. */
export function browserButtonLabel(label: string | null | undefined): string {
  // An underscore is a word character for `\b`, so "my_arrow_forward" stays whole, while "Order
  // card arrow_forward" loses its last word.
  const text = oneLine((label ?? '').replace(ICON_WORDS, ''));
  return ONLY_ARROWS.test(text) ? '' : text;
}

/**
 * Meant for requests that are settled: every status other than the three tested here, even
 * "pending", gets the text for success.
 */
export function outcomeText(t: Translate, card: BrowserLoginRequest): string {
  const host = nameOfSite(card);
  switch (card.kind) {
    case 'form':
      if (card.status === 'skipped') return t('browserLogin.skipped');
      if (card.status === 'expired') return t('browserInput.expired');
      if (card.status === 'manual') return t('browserInput.manualNote');
      return t('browserInput.filled', { host });
    case 'confirm':
      if (card.status === 'skipped') return t('browserConfirm.declined');
      if (card.status === 'expired') return t('browserConfirm.expired');
      if (card.status === 'manual') return t('browserConfirm.manualNote');
      // The label is empty if the button shows nothing but an icon. A general word then takes its
      // place.
      return t('browserConfirm.done', {
        label: browserButtonLabel(card.label) || t('browserConfirm.confirm'),
      });
    default:
      if (card.status === 'skipped') return t('browserLogin.skipped');
      if (card.status === 'expired') return t('browserLogin.expired');
      if (card.status === 'manual') return t('browserLogin.manualNote');
      return card.kind === 'code' ? t('browserLogin.codeSent') : t('browserLogin.signedIn', { host });
  }
}

/**
 * Keys are `unknown` so that any value from the page, even undefined, can be looked up without a
 * check.
 */
const KEYBOARDS = new Map<unknown, KeyboardTypeOptions>([
  ['numeric', 'number-pad'],
  ['decimal', 'decimal-pad'],
  ['tel', 'phone-pad'],
  ['email', 'email-address'],
  ['url', 'url'],
]);

const DATE_PATTERNS = new Map<unknown, string>([
  ['date', 'YYYY-MM-DD'],
  ['month', 'YYYY-MM'],
  ['week', 'YYYY-W01'],
  ['time', 'HH:MM'],
  ['datetime-local', 'YYYY-MM-DDTHH:MM'],
]);

type Autofill = NonNullable<TextInputProps['autoComplete']>;
/** Values of `autocomplete` that web pages and React Native have in common. */
const SHARED_HINTS: readonly Autofill[] = [
  'cc-number',
  'cc-exp',
  'cc-exp-month',
  'cc-exp-year',
  'cc-csc',
  'cc-name',
  'cc-given-name',
  'cc-family-name',
  'name',
  'given-name',
  'family-name',
  'email',
  'tel',
  'tel-national',
  'postal-code',
  'street-address',
  'address-line1',
  'address-line2',
  'organization',
  'one-time-code',
];
/**
 * Most hints keep their name. The last four are those that React Native calls something else.
 */
const AUTOFILL = new Map<unknown, Autofill>([
  ...SHARED_HINTS.map((hint) => [hint, hint] as const),
  ['address-level1', 'postal-address-region'],
  ['address-level2', 'postal-address-locality'],
  ['country-name', 'country'],
  ['bday', 'birthdate-full'],
]);

export function textInputProps(field: BrowserLoginField): TextInputProps {
  const { date, keyboard, autocomplete, masked, max_length, placeholder } = field;
  // Without a known hint, autofill is turned off for the field. A date gets the default keyboard
  // whatever `keyboard` says, because patterns such as "YYYY-MM-DD" need more than digits.
  const hint = AUTOFILL.get(autocomplete);
  return {
    placeholder: placeholder || DATE_PATTERNS.get(date),
    secureTextEntry: masked || undefined,
    keyboardType: (!date && KEYBOARDS.get(keyboard)) || 'default',
    autoComplete: hint ?? 'off',
    importantForAutofill: hint ? 'yes' : 'no',
    // Web pages report -1 if there is no limit.
    maxLength: max_length && max_length > 0 ? max_length : undefined,
  };
}

/** React Native can mask text only in single-line fields. */
export const isLong = ({ multiline, masked }: BrowserLoginField) => multiline === true && !masked;

/**
 * An empty list of options counts as none, so such a field takes text.
 */
export const isChoice = ({ options }: BrowserLoginField) => Boolean(options?.length);

export function isComplete(
  fields: readonly BrowserLoginField[],
  fieldText: (field: BrowserLoginField) => string,
): boolean {
  const isFilled = (field: BrowserLoginField) => fieldText(field).trim() !== '';
  // `some` is needed because `every` is also true for a form of optional fields that are all
  // blank. A form without fields is never complete.
  return fields.some(isFilled) && fields.every((field) => !field.required || isFilled(field));
}
