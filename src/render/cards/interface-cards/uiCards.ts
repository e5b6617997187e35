import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import { flag, list, number, type Read, type Reader, record, text, id as textOrNumber } from '@/lib/readers';
import { isStepOf, payloadOf } from '../toolPayload';

const CARD_TOOL = 'show_card';
const MAX_REMEMBERED_CARDS = 200;

export type Scalar = string | number | boolean;

const scalar: Reader<Scalar> = (value) => text(value) ?? number(value) ?? flag(value);

/** The assistant sometimes writes numbers as strings. */
const numberOrText: Reader<number> = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : number(value);
  return Number.isFinite(read) ? read : undefined;
};

const readInput = record(
  { id: textOrNumber },
  {
    /** "number", "slider", "stepper", "choice"; anything else is a switch. */
    type: text,
    label: textOrNumber,
    value: scalar,
    min: numberOrText,
    max: numberOrText,
    step: numberOrText,
    prefix: textOrNumber,
    suffix: textOrNumber,
    options: list(record({ value: scalar }, { label: textOrNumber })),
  },
);

const readRow = record(
  {},
  {
    id: text,
    label: textOrNumber,
    /** A text that begins with "=" is a formula. */
    value: scalar,
    /** "text", "currency", "percent", "integer"; anything else is a plain number. */
    format: text,
    decimals: number,
    prefix: textOrNumber,
    suffix: textOrNumber,
    /** "hero", "strong", "muted"; anything else is a plain row. */
    emphasis: text,
    note: textOrNumber,
  },
);

const readCard = record(
  { rows: list(readRow) },
  {
    title: textOrNumber,
    subtitle: textOrNumber,
    badge: textOrNumber,
    copy: flag,
    currency: text,
    note: textOrNumber,
    inputs: list(readInput),
  },
);

export type UICardInput = Read<typeof readInput>;
export type UICardRow = Read<typeof readRow>;
export type UICardData = Read<typeof readCard>;
export type UICardRecord = ToolRow & { readonly card: UICardData };

function cardOfStep(step: ToolRow): UICardRecord | null {
  if (!isStepOf(step, CARD_TOOL)) return null;
  const output = payloadOf(step.output);
  const card = output?.status === 'shown' ? readCard(output.card) : undefined;
  return card?.rows.length ? { ...step, card } : null;
}

const NONE: readonly UICardRecord[] = [];

const findCards = memoize((steps: readonly ToolRow[]) => {
  const cards = steps.map(cardOfStep).filter((card) => card !== null);
  return cards.length ? cards : NONE;
});

export const uiCardsOf = (steps: readonly ToolRow[] | null | undefined): readonly UICardRecord[] =>
  steps?.length ? findCards(steps) : NONE;

export type CardInputs = Readonly<Record<string, Scalar | undefined>>;

const rememberedInputs = new Map<string, CardInputs>();

export const initialInputs = (cardId: string, inputs: readonly UICardInput[]): CardInputs =>
  rememberedInputs.get(cardId) ?? Object.fromEntries(inputs.map(({ id, value }) => [id, value ?? undefined]));

/** Cards unmount when they are scrolled away: remembers what the user has entered. */
export function rememberInputs(cardId: string, inputs: CardInputs) {
  rememberedInputs.delete(cardId);
  rememberedInputs.set(cardId, inputs);
  const [oldest] = rememberedInputs.keys();
  if (rememberedInputs.size > MAX_REMEMBERED_CARDS && oldest !== undefined) rememberedInputs.delete(oldest);
}

export const forgetCardInputs = () => rememberedInputs.clear();
