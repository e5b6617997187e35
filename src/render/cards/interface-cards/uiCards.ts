import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import { flag, list, number, type Read, type Reader, record, text, id as words } from '@/lib/readers';
import { isStepOf, payloadOf } from '../toolPayload';

const CARD_TOOL = 'show_card';
const MOST_REMEMBERED = 200;

export type Scalar = string | number | boolean;

const scalar: Reader<Scalar> = (value) => text(value) ?? number(value) ?? flag(value);

/** The assistant sometimes writes numbers as strings. */
const amount: Reader<number> = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : number(value);
  return Number.isFinite(read) ? read : undefined;
};

const inputOf = record(
  { id: words },
  {
    /** "number", "slider", "stepper", "choice"; anything else is a switch. */
    type: text,
    label: words,
    value: scalar,
    min: amount,
    max: amount,
    step: amount,
    prefix: words,
    suffix: words,
    options: list(record({ value: scalar }, { label: words })),
  },
);

const rowOf = record(
  {},
  {
    id: text,
    label: words,
    /** A text that begins with "=" is a formula. */
    value: scalar,
    /** "text", "currency", "percent", "integer"; anything else is a plain number. */
    format: text,
    decimals: number,
    prefix: words,
    suffix: words,
    /** "hero", "strong", "muted"; anything else is a plain row. */
    emphasis: text,
    note: words,
  },
);

const cardOf = record(
  { rows: list(rowOf) },
  {
    title: words,
    subtitle: words,
    badge: words,
    copy: flag,
    currency: text,
    note: words,
    inputs: list(inputOf),
  },
);

export type UICardInput = Read<typeof inputOf>;
export type UICardRow = Read<typeof rowOf>;
export type UICardData = Read<typeof cardOf>;
export type UICardRecord = ToolRow & { readonly card: UICardData };

function cardOfStep(step: ToolRow): UICardRecord | null {
  if (!isStepOf(step, CARD_TOOL)) return null;
  const output = payloadOf(step.output);
  const card = output?.status === 'shown' ? cardOf(output.card) : undefined;
  return card?.rows.length ? { ...step, card } : null;
}

const NONE: readonly UICardRecord[] = [];

const cardsIn = memoize((steps: readonly ToolRow[]) => {
  const cards = steps.map(cardOfStep).filter((card) => card !== null);
  return cards.length ? cards : NONE;
});

export const uiCardsOf = (steps: readonly ToolRow[] | null | undefined): readonly UICardRecord[] =>
  steps?.length ? cardsIn(steps) : NONE;

export type CardInputs = Readonly<Record<string, Scalar | undefined>>;

const remembered = new Map<string, CardInputs>();

export const startInputs = (cardId: string, inputs: readonly UICardInput[]): CardInputs =>
  remembered.get(cardId) ?? Object.fromEntries(inputs.map(({ id, value }) => [id, value ?? undefined]));

/** Cards unmount when they are scrolled away: remembers what the user has entered. */
export function rememberInputs(cardId: string, inputs: CardInputs) {
  remembered.delete(cardId);
  remembered.set(cardId, inputs);
  const [oldest] = remembered.keys();
  if (remembered.size > MOST_REMEMBERED && oldest !== undefined) remembered.delete(oldest);
}

export const forgetCardInputs = () => remembered.clear();
