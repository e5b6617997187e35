import { chatModels, modelDisplayName } from '@/conversations/models/chatModels';
import { HYBRID } from '@/conversations/models/modelCatalogue';
import type { UiLanguage } from '@/i18n/languages';
import { localeTag } from '@/lib/localeTag';
import { costUnit, type TurnCost } from '@/usage/credits/turnCost';
import type { CreditTexts } from './creditLineTexts';

export type CreditLine = {
  key: string;
  label: string;
  units: number;
  sub: string;
};

const PARTS = ['image', 'video', 'model3d', 'expert', 'connector', 'browser'] as const;
const KEY_ID = /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}:/i;

const countOf = (value: number | null | undefined) =>
  value && Number.isFinite(value) && value > 0 ? Math.round(value) : 0;

export function modelName({ engine, provider_model }: TurnCost, language: UiLanguage, texts: CreditTexts) {
  const model = provider_model ?? '';
  if (engine === HYBRID.engine) return modelDisplayName(HYBRID, language);
  if (engine === 'byok') return model.replace(KEY_ID, '') || texts.model;
  const entry = chatModels().find(({ value }) => value === `${engine}:${model}`);
  return entry ? modelDisplayName(entry, language) : texts.model;
}

/** Older records have only sums, from which the cost of built apps and files is subtracted. */
function modelUsage(cost: TurnCost, built: number) {
  const { breakdown } = cost;
  if (breakdown) {
    const { model } = breakdown;
    return {
      units: countOf(model?.credits),
      input: countOf(model?.input_tokens),
      cached: countOf(model?.cached_tokens),
      output: countOf(model?.output_tokens),
    };
  }
  const [cached, output] = [countOf(cost.cached_tokens), countOf(cost.output_tokens)];
  return {
    units: Math.max(0, countOf(cost.billable_tokens) - built),
    input: Math.max(0, countOf(cost.tokens) - cached - output),
    cached,
    output,
  };
}

export function creditLines(cost: TurnCost, language: UiLanguage, texts: CreditTexts): CreditLine[] {
  const app = countOf(cost.app_coder_credits);
  const file = countOf(cost.file_coder_credits);
  const { units, input, cached, output } = modelUsage(cost, app + file);
  const tokens = [
    [texts.in, input] as const,
    [texts.cached, cached] as const,
    [texts.out, output] as const,
  ].flatMap(([word, count]) => (count ? [`${word} ${texts.count(count)}`] : []));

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
      const count = countOf(entry?.count);
      const isCounted = count > 1 || (count === 1 && part !== 'expert');
      return line(part, texts[part] + (isCounted ? ` ×${count}` : ''), countOf(entry?.credits));
    }),
    ...line('app', texts.app, app),
    ...line('file', texts.file, file),
    ...line('compaction', texts.compaction, countOf(cost.compaction_credits)),
  ];
  const rest = (cost.credits ?? 0) - lines.reduce((sum, one) => sum + one.units, 0);
  return [...lines, ...line('other', texts.other, rest)];
}

const EXACT = { maximumFractionDigits: 3 };

export const creditAmount = (cost: TurnCost, units: number, locale: string): string =>
  (units / costUnit(cost)).toLocaleString(localeTag(locale), EXACT);

export function costTitle(
  cost: TurnCost | undefined,
  shared: boolean,
  locale: string,
  texts: CreditTexts,
): string {
  const total = cost?.credits ?? null;
  if (!cost || total === null) return texts.missing;
  return texts[shared ? 'turn' : 'reply'](creditAmount(cost, total, locale));
}
