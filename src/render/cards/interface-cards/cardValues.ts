/*
 * Converts between the values of a card and what people see, type and drag. One part formats
 * results and inputs, on screen and for copying alike; another finds the next value of a stepper
 * or slider and rounds away the noise of binary fractions; the last reads typed numbers with
 * either decimal mark. Numbers that can't be determined travel as NaN or null and are shown as a
 * dash. Apart from the cache of formatters there is no state.
 */
import { localeTag } from '@/lib/localeTag';
import { roundHalfAway } from './cardFormulas';
import type { CardInputs, Scalar, UICardData, UICardInput, UICardRow } from './uiCards';

type FormatSpec = Pick<UICardRow, 'format' | 'decimals' | 'prefix' | 'suffix'>;

const MISSING = '—';
/**
 * Limits how many decimals a step or bound can ask for when values are rounded.
 */
const MAX_DECIMALS = 6;

const isMissing = (value: unknown) =>
  value === null || value === undefined || (typeof value === 'number' && !Number.isFinite(value));

/** `card` is only needed for its currency: null for values that are never amounts of money. */
export function formatCardValue(
  spec: FormatSpec,
  value: unknown,
  card: Pick<UICardData, 'currency'> | null | undefined,
  language: string,
): string {
  // Missing values and booleans return before the prefix and suffix are added, so a card shows "—"
  // and not "$—".
  if (isMissing(value)) return MISSING;
  if (typeof value === 'boolean') return value ? '✓' : '✗';
  const shown =
    typeof value === 'number' && spec.format !== 'text'
      ? formatNumber(spec, value, card?.currency, language)
      : String(value);
  return `${spec.prefix ?? ''}${shown}${spec.suffix ?? ''}`;
}

const formatters = new Map<string, Intl.NumberFormat>();

/** Cached: creating a formatter takes longer than a frame, and a slider formats with every move. */
function formatterFor(language: string, options: Intl.NumberFormatOptions): Intl.NumberFormat {
  // JSON.stringify leaves out undefined options, so formats that differ only in those share a
  // formatter.
  const key = language + JSON.stringify(options);
  const formatter = formatters.get(key) ?? new Intl.NumberFormat(localeTag(language), options);
  formatters.set(key, formatter);
  return formatter;
}

function formatNumber(
  { format, decimals, prefix }: FormatSpec,
  value: number,
  currency: string | null | undefined,
  language: string,
): string {
  // Anything but an integer counts as not given, and the defaults below apply.
  const digits = Number.isInteger(decimals) ? (decimals ?? undefined) : undefined;
  const formatWith = (options: Intl.NumberFormatOptions, number = value) => {
    const formatter = formatterFor(language, options);
    // Asks the formatter for its limit, because a currency brings its own number of decimals if
    // none is given. With one decimal, numbers closer to zero than 0.05 become 0.
    const { maximumFractionDigits = 2 } = formatter.resolvedOptions();
    // Avoids "-0" for small negative numbers.
    return formatter.format(Math.abs(number) < 0.5 / 10 ** maximumFractionDigits ? 0 : number);
  };
  // An undefined count leaves the choice to the formatter.
  const exactDecimals = (count: number | undefined) => ({
    minimumFractionDigits: count,
    maximumFractionDigits: count,
  });
  try {
    if (format === 'integer') return formatWith(exactDecimals(0), roundHalfAway(value));
    if (format === 'currency') {
      // A prefix takes the place of the currency's sign; with both, the amount would carry two.
      if (currency && !prefix) return formatWith({ style: 'currency', currency, ...exactDecimals(digits) });
      return formatWith(exactDecimals(digits ?? 2));
    }
    const plain = formatWith({ minimumFractionDigits: digits ?? 0, maximumFractionDigits: digits ?? 2 });
    // The value is already in percent: 12.5 gives "12.5%". The percent style of Intl would
    // multiply it by 100.
    return format === 'percent' ? `${plain}%` : plain;
  } catch {
    // The card asks for an unknown currency or an invalid number of decimals.
    return String(roundHalfAway(value, digits ?? 2));
  }
}

export function inputText(input: UICardInput, value: Scalar | undefined, language: string): string {
  switch (input.type) {
    case 'choice': {
      // Compared as strings, because a card may give the value as '2' and the option as 2. A value
      // without an option is shown itself.
      const chosen = input.options?.find((option) => String(option.value) === String(value));
      return chosen ? labelOf(chosen) : String(value ?? '');
    }
    case 'number':
    case 'stepper':
    case 'slider':
      return formatCardValue({ prefix: input.prefix, suffix: input.suffix }, asNumber(value), null, language);
    default:
      return formatCardValue({}, Boolean(value), null, language);
  }
}

export const labelOf = (option: { value: Scalar; label?: string | null }) =>
  option.label ?? String(option.value);

/**
 * Number('') would be 0, which would turn an empty input into a real value.
 */
export const asNumber = (value: Scalar | undefined): number =>
  value === undefined || value === '' ? Number.NaN : Number(value);

function decimalPlaces(value: unknown): number {
  const [, decimals = ''] = String(value ?? '').split('.');
  return Math.min(decimals.length, MAX_DECIMALS);
}

/**
 * A step of 0 or none is replaced: by a hundredth of the range for a slider, so 10 for 0 to 1000,
 * and by 1 otherwise.
 */
function stepOf({ type, min, max, step }: UICardInput): number {
  if (step) return step;
  const range = (max ?? 0) - (min ?? 0);
  return type === 'slider' && range > 0 ? range / 100 : 1;
}

/**
 * A missing bound leaves that side open. If the bounds are reversed, the high one wins.
 */
const clamp = (value: number, low: number | null | undefined, high: number | null | undefined) =>
  Math.min(Math.max(value, low ?? -Infinity), high ?? Infinity);

/**
 * Rounds to the most decimals found in the step, the min and the card's start value. This removes
 * binary noise, as 0.1 + 0.2 would give 0.30000000000000004, without cutting a start value like
 * 0.25. If the value is no number, counting starts from the min, or from 0.
 */
export function stepperValue(input: UICardInput, value: number, direction: 1 | -1): number {
  const step = stepOf(input);
  const decimals = Math.max(...[input.step, input.min, input.value].map(decimalPlaces));
  const from = Number.isFinite(value) ? value : (input.min ?? 0);
  return roundHalfAway(clamp(from + direction * step, input.min, input.max), decimals || decimalPlaces(step));
}

export type SliderRange = { min: number; max: number; step: number };

export const sliderRange = (input: UICardInput): SliderRange => ({
  min: input.min ?? 0,
  max: input.max ?? 100,
  step: stepOf(input),
});

/** From 0 to 1. */
export const sliderPosition = ({ min, max }: SliderRange, value: number) =>
  max > min && Number.isFinite(value) ? clamp((value - min) / (max - min), 0, 1) : 0;

/**
 * Steps are counted from the min, not from 0: with 0.25 to 9 in steps of 0.5, position 0.1 is
 * 0.875 above the min, or 1.75 steps, rounded to 2, which gives 1.25. If the nearest step lies
 * beyond the max, `roundSlider` returns the max.
 */
export function sliderValueAt({ min, max, step }: SliderRange, position: number): number {
  const raw = clamp(position, 0, 1) * (max - min);
  return roundSlider({ min, max, step }, min + Math.round(raw / step) * step);
}

/**
 * Moves on from the present value without bringing it onto a step first.
 */
export const sliderValueAfterStep = (range: SliderRange, value: number, direction: 1 | -1) =>
  roundSlider(range, (Number.isFinite(value) ? value : range.min) + direction * range.step);

const roundSlider = ({ min, max, step }: SliderRange, value: number) =>
  roundHalfAway(clamp(value, min, max), Math.max(decimalPlaces(min), decimalPlaces(step)));

export const clampedInput = (input: UICardInput, value: number) => clamp(value, input.min, input.max);

/**
 * Reads a number as people type it; null for anything else. A single comma is the decimal mark, unless it
 * groups thousands as in 1,234.
 */
export function readTypedNumber(typed: string): number | null {
  const compact = typed.replace(/\s/g, '').replaceAll('，', ',');
  // `more` has entries from the second comma on, as in 1,234,567, and then the commas can only
  // group.
  const [whole = '', decimals = '', ...more] = compact.split(',');
  // In 0,123 and in 1.234,567 the comma is the decimal mark, although three digits follow.
  const mayHaveGroups = !whole.includes('.') && Number(whole) !== 0;
  // In 1,234.5 the part after the comma is "234.5": three digits followed by something else still
  // make a group.
  const hasGroups = more.length > 0 || (mayHaveGroups && /^\d{3}(?:\D|$)/.test(decimals));
  const plain =
    compact.includes(',') && !hasGroups
      ? `${whole.replaceAll('.', '')}.${decimals}`
      : compact.replaceAll(',', '');
  // The pattern is needed because Number alone would accept an empty text and 0x10. The second
  // check refuses numbers that overflow, such as 1e999.
  return /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:e[+-]?\d+)?$/i.test(plain) && Number.isFinite(Number(plain))
    ? Number(plain)
    : null;
}

/**
 * `values` must hold the raw results in the order of `card.rows`, as they are formatted here again
 * by index.
 */
export function copiedCardText(
  card: UICardData,
  inputs: CardInputs,
  values: readonly unknown[],
  language: string,
): string {
  const separator = language.startsWith('zh') ? '：' : ': ';
  const line = (label: string | null | undefined, value: string) =>
    [label, value].filter(Boolean).join(separator);
  // Follows the card's own order, except that large results stay among the other rows. Blank parts
  // are dropped, so a card without a subtitle or note leaves no empty line.
  return [
    card.title,
    card.subtitle,
    ...(card.inputs ?? []).map((input) => line(input.label, inputText(input, inputs[input.id], language))),
    ...card.rows.map((row, index) => line(row.label, formatCardValue(row, values[index], card, language))),
    card.note,
  ]
    .filter((part) => part?.trim())
    .join('\n');
}
