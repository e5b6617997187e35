import { either, fields, list, number, type Read, record, text } from '@/lib/readers';
import { creditUnit, parseCreditUnit } from './creditUnit';

/** An amount of credits; nothing for what can't be one. */
export function parseCreditUnits(value: unknown): number | undefined {
  const units = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
  return Number.isSafeInteger(units) && Number(units) >= 0 ? Number(units) : undefined;
}

const part = record({}, { count: number, credits: number });

export const turnCost = record(
  {},
  {
    credits: either(number, text),
    unit: parseCreditUnit,
    breakdown: record(
      {},
      {
        model: record(
          {},
          { credits: number, input_tokens: number, cached_tokens: number, output_tokens: number },
        ),
        image: part,
        video: part,
        model3d: part,
        expert: part,
        connector: part,
        browser: part,
      },
    ),
    engine: text,
    provider_model: text,
    billable_tokens: number,
    tokens: number,
    cached_tokens: number,
    output_tokens: number,
    compaction_credits: number,
    app_coder_credits: number,
    file_coder_credits: number,
    app_coder_jobs: list(text),
    file_coder_jobs: list(text),
    app_coder_discount_percent: number,
    file_coder_discount_percent: number,
  },
);

/** What a reply cost. Amounts are in its own unit; records without a breakdown are older. */
export type TurnCost = Read<typeof turnCost>;

/** The cost that a running reply tells: without a unit of its own it is in the one of today. */
export function liveTurnCost(event: unknown): TurnCost | undefined {
  const { type: _type, ...cost } = fields(event) ?? {};
  return turnCost({
    ...cost,
    credits: parseCreditUnits(cost.credits),
    unit: parseCreditUnit(cost.unit) ?? creditUnit(),
  });
}
