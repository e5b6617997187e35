/*
 * Prices work done for an account and takes the payment. replyCost and buildCost only describe a
 * cost, in amounts already multiplied by the current unit; charge does the taking and expects
 * plain credits.
 */
import type { Fields } from '../core/http';
import type { State } from '../features';
import type { TurnState } from '../turns/turnState';
import { creditsOf, noteMovement, spend } from './credits';

const CREDITS_A_THOUSAND_CHARACTERS = 4;

/** Steps with a price of their own, and their part of the breakdown. */
const PARTS = [
  { part: 'image', step: 'generate_image', credits: 20 },
  { part: 'expert', step: 'expert_task', credits: 35 },
  { part: 'connector', step: 'web_search', credits: 1 },
  { part: 'browser', step: 'web_extract', credits: 2 },
] as const;

export function replyCost({ usage }: State, reply: TurnState, onOwnKey: boolean): Fields {
  // A reply of 1200 characters costs 1 + ceil(4.8) = 6 credits, an empty one 1. With onOwnKey only
  // the model is free; the steps below still cost.
  const model = onOwnKey
    ? 0
    : 1 + Math.ceil((reply.partial_content.length / 1000) * CREDITS_A_THOUSAND_CHARACTERS);
  const parts = PARTS.flatMap(({ part, step, credits }) => {
    const count = reply.tool_calls.filter(({ name }) => name === step).length;
    return count ? [{ part, count, credits: count * credits }] : [];
  });
  // The sum starts from the model's share: 6 and one image at 20 make 26.
  const sum = parts.reduce((all, { credits }) => all + credits, model);
  return {
    credits: sum * usage.unit,
    unit: usage.unit,
    engine: onOwnKey ? 'byok' : 'palvu',
    breakdown: {
      model: {
        credits: model * usage.unit,
        input_tokens: 900,
        cached_tokens: 300,
        output_tokens: reply.partial_content.length,
      },
      ...Object.fromEntries(
        parts.map(({ part, count, credits }) => [part, { count, credits: credits * usage.unit }]),
      ),
    },
  };
}

/** The cost of a build, which the reply adds to its own. */
export function buildCost({ usage }: State, kind: 'app' | 'file', credits: number): Fields {
  const amount = credits * usage.unit;
  return {
    credits: amount,
    unit: usage.unit,
    billable_tokens: amount,
    tokens: 48_000,
    cached_tokens: 20_000,
    output_tokens: 6000,
    [`${kind}_coder_credits`]: amount,
  };
}

export function charge(state: State, accountId: string, category: string, title: string, credits: number) {
  const account = state.account.accounts.find((one) => one.id === accountId);
  if (!account || credits <= 0) return;
  // spend drops what the balance can't cover, but the history line keeps the full cost: 26 with 10
  // left empties the balance and is noted as 26.
  spend(creditsOf(state, account), credits);
  noteMovement(state, accountId, { category, title, credits });
}
