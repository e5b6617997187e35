import { list, number, type Read, record, text } from '@/lib/readers';
import { type CreditUnit, creditUnit, LEGACY_CREDIT_UNIT, parseCreditUnit } from './creditUnit';

/** Reads an amount of credits, which is a whole number or a text such as "120". */
export function parseCreditUnits(value: unknown): number | undefined {
  const units = typeof value === 'string' && /^\s*\d+(\.\d+)?\s*$/.test(value) ? Number(value) : value;
  return typeof units === 'number' && Number.isSafeInteger(units) && units >= 0 ? units : undefined;
}

const partCost = record({}, { count: number, credits: number });

export const turnCost = record(
  {},
  {
    credits: parseCreditUnits,
    unit: parseCreditUnit,
    breakdown: record(
      {},
      {
        model: record(
          {},
          { credits: number, input_tokens: number, cached_tokens: number, output_tokens: number },
        ),
        image: partCost,
        video: partCost,
        model3d: partCost,
        expert: partCost,
        connector: partCost,
        browser: partCost,
      },
    ),
    engine: text,
    provider_model: text,
    /** Despite its name an amount of credits: the cost of the model and of built apps and files. */
    billable_tokens: number,
    tokens: number,
    cached_tokens: number,
    output_tokens: number,
    compaction_credits: number,
    app_coder_credits: number,
    file_coder_credits: number,
    app_coder_jobs: list(text),
    file_coder_jobs: list(text),
  },
);

/** Amounts are in the record's own `unit`. Older records have no breakdown. */
export type TurnCost = Read<typeof turnCost>;

/** Costs saved without a unit are old, so the current unit doesn't apply to them. */
export const costUnit = (cost: TurnCost | null | undefined): CreditUnit => cost?.unit ?? LEGACY_CREDIT_UNIT;

/** Reads the cost that is sent with a running reply. Without a unit, the cost is in the current one. */
export function liveTurnCost(event: unknown): TurnCost | undefined {
  const cost = turnCost(event);
  return cost && { ...cost, unit: cost.unit ?? creditUnit() };
}

const AMOUNT_FIELDS = [
  'credits',
  'billable_tokens',
  'compaction_credits',
  'app_coder_credits',
  'file_coder_credits',
] as const;

/** Converts all amounts of a cost. */
export function costInUnit(cost: TurnCost, unit: CreditUnit): TurnCost {
  const ownUnit = costUnit(cost);
  if (ownUnit === unit) return { ...cost, unit };
  const converted = (amount: number) => (amount * unit) / ownUnit;
  const amounts = AMOUNT_FIELDS.flatMap((name) => {
    const amount = cost[name];
    return typeof amount === 'number' ? [[name, converted(amount)] as const] : [];
  });
  const parts = Object.entries(cost.breakdown ?? {}).map(([name, one]) => [
    name,
    typeof one?.credits === 'number' ? { ...one, credits: converted(one.credits) } : one,
  ]);
  return {
    ...cost,
    ...Object.fromEntries(amounts),
    ...(cost.breakdown && { breakdown: Object.fromEntries(parts) }),
    unit,
  };
}
