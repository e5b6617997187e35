/*
 * Turns the cost record of a turn into the title and the lines of the credit card. `creditLines`
 * collects the model, the parts, the builds and the compaction, and puts what they don't explain
 * into a last line. Amounts stay in the unit of the record throughout, and `creditAmount` divides
 * them when they are written.
 */
import { chatModels, modelDisplayName } from '@/conversations/models/chatModels';
import { HYBRID } from '@/conversations/models/modelCatalogue';
import type { UiLanguage } from '@/i18n/languages';
import { localeTag } from '@/lib/localeTag';
import { costUnit, type TurnCost } from '@/usage/credits/turnCost';
import type { CreditTexts } from './creditLineTexts';

export type CreditLine = {
  key: string;
  label: string;
  /** In the unit of the cost record. */
  units: number;
  /** Below the line: the tokens of a model. */
  sub: string;
};

/**
 * Also the order of the lines on the card. Each name is a key of the breakdown and of the texts.
 */
const PARTS = ['image', 'video', 'model3d', 'expert', 'connector', 'browser'] as const;
/** Models that run with the user's own key are stored as "ID OF THE KEY:model". */
const USER_KEY_PREFIX = /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}:/i;

/**
 * Makes optional record fields safe to add up: null, NaN, infinite and negative values become 0,
 * and 2.6 becomes 3.
 */
const positiveInteger = (value: number | null | undefined) =>
  value && Number.isFinite(value) && value > 0 ? Math.round(value) : 0;

export function modelName({ engine, provider_model }: TurnCost, language: UiLanguage, texts: CreditTexts) {
  const model = provider_model ?? '';
  if (engine === HYBRID.engine) return modelDisplayName(HYBRID, language);
  // A record without a model name ends up with the general word for a model.
  if (engine === 'byok') return model.replace(USER_KEY_PREFIX, '') || texts.model;
  const entry = chatModels().find(({ value }) => value === `${engine}:${model}`);
  return entry ? modelDisplayName(entry, language) : texts.model;
}

/**
 * Older records have only sums, from which the cost of built apps and files is subtracted. `billable_tokens` is an
 * amount of credits, too.
 */
function modelUsage(cost: TurnCost, buildCredits: number) {
  // A breakdown gives the model's own cost, so nothing is subtracted from it.
  const { breakdown } = cost;
  if (breakdown) {
    const { model } = breakdown;
    return {
      units: positiveInteger(model?.credits),
      input: positiveInteger(model?.input_tokens),
      cached: positiveInteger(model?.cached_tokens),
      output: positiveInteger(model?.output_tokens),
    };
  }
  const [cached, output] = [positiveInteger(cost.cached_tokens), positiveInteger(cost.output_tokens)];
  // `tokens` includes the cached and the written ones: 12,000 with 2,000 cached and 1,000 out
  // leaves 9,000 in. The floor of 0 keeps inconsistent sums from giving negative amounts.
  return {
    units: Math.max(0, positiveInteger(cost.billable_tokens) - buildCredits),
    input: Math.max(0, positiveInteger(cost.tokens) - cached - output),
    cached,
    output,
  };
}

export function creditLines(cost: TurnCost, language: UiLanguage, texts: CreditTexts): CreditLine[] {
  const app = positiveInteger(cost.app_coder_credits);
  const file = positiveInteger(cost.file_coder_credits);
  const { units, input, cached, output } = modelUsage(cost, app + file);
  // Counts of 0 drop out, so the text names just the kinds of tokens that were used.
  const tokens = [
    [texts.in, input] as const,
    [texts.cached, cached] as const,
    [texts.out, output] as const,
  ].flatMap(([word, count]) => (count ? [`${word} ${texts.count(count)}`] : []));

  // Returns a list of one line or none, to be spread into the others. A line without cost stays if
  // it has a text below, as for a model that cost 0 credits but used tokens.
  const line = (key: string, label: string, amount: number, sub = ''): CreditLine[] =>
    amount > 0 || sub ? [{ key, label, units: amount, sub }] : [];
  const lines = [
    ...line(
      'model',
      modelName(cost, language, texts),
      units,
      tokens.length ? `${tokens.join(' · ')} ${texts.tokens}` : '',
    ),
    ...PARTS.flatMap((part) => {
      const entry = cost.breakdown?.[part];
      const count = positiveInteger(entry?.count);
      // "Images ×1", but only "Deep analysis".
      const isCounted = count > 1 || (count === 1 && part !== 'expert');
      return line(part, texts[part] + (isCounted ? ` ×${count}` : ''), positiveInteger(entry?.credits));
    }),
    ...line('app', texts.app, app),
    ...line('file', texts.file, file),
    ...line('compaction', texts.compaction, positiveInteger(cost.compaction_credits)),
  ];
  // Computed from the lines that are really shown, so a rest appears whenever they add up to less
  // than the total. A rest of 0 or below adds no line.
  const remainder = (cost.credits ?? 0) - lines.reduce((sum, one) => sum + one.units, 0);
  return [...lines, ...line('other', texts.other, remainder)];
}

const EXACT = { maximumFractionDigits: 3 };

/**
 * 1500 in a record with 1000 units per credit is written as 1.5.
 */
export const creditAmount = (cost: TurnCost, units: number, locale: string): string =>
  (units / costUnit(cost)).toLocaleString(localeTag(locale), EXACT);

export function costTitle(
  cost: TurnCost | undefined,
  shared: boolean,
  locale: string,
  texts: CreditTexts,
): string {
  // A total of 0 is a known amount and gets a normal title.
  const total = cost?.credits ?? null;
  if (!cost || total === null) return texts.missing;
  return texts[shared ? 'turn' : 'reply'](creditAmount(cost, total, locale));
}
