/*
 * Turns catalogue models and the user's own API keys into rows of one shape. Catalogue rows look
 * up their price by the model's value, while rows for own keys have no price and carry the name of
 * the key as their tag. Both builders depend only on their arguments and join the visible parts
 * into the text for screen readers.
 */
import type { ChatModelPrices } from '@/api/endpoints/account/preferences';
import { byokBrand } from '@/conversations/model-keys/modelKeyProviders';
import { modelKeyName, modelKeysCopy } from '@/conversations/model-keys/modelKeysCopy';
import type { ModelKey } from '@/conversations/model-keys/useModelKeys';
import { byokModel, modelDisplayName } from '@/conversations/models/chatModels';
import { type ChatModelEntry, HYBRID } from '@/conversations/models/modelCatalogue';
import type { ContentLanguage } from '@/i18n/languages';
import { formatNumber } from '@/i18n/numbers';
import { joinWithDots } from '@/lib/joinWithDots';
import { MODEL_PICKER_COPY } from './modelPickerCopy';

export type ModelRow = {
  value: string;
  brand: string;
  name: string;
  /** An addition to the name, such as the name of the user's own key. "" for most models. */
  tag: string;
  /** "3 / 15": credits for input and output. "" if unknown. */
  price: string;
  accessibilityLabel: string;
};

/** Number("") is 0, which would be displayed as free of charge. */
function priceText(value: number | string | null | undefined): string | null {
  // `Number(null)` is 0 as well, so a missing value becomes NaN first. "60" stays 60, while "n/a"
  // turns into NaN and then null.
  const count = typeof value === 'string' && value.trim() === '' ? Number.NaN : Number(value ?? Number.NaN);
  return Number.isFinite(count) ? formatNumber(count) : null;
}

export function catalogueRows(
  entries: readonly ChatModelEntry[],
  prices: ChatModelPrices | undefined,
  language: ContentLanguage,
): ModelRow[] {
  const copy = MODEL_PICKER_COPY[language];
  // A `Map` knows only the listed models, whereas a plain object would also answer to inherited
  // names such as "constructor".
  const pricesByModel = new Map(Object.entries(prices?.models ?? {}));
  return entries.map((entry) => {
    const name = modelDisplayName(entry, language);
    const tag = entry.engine === HYBRID.engine ? copy.hybrid : '';
    const price = pricesByModel.get(entry.value);
    const input = priceText(price?.input);
    const output = priceText(price?.output);
    // One known side is not enough: an input of 5 without an output leaves the price out of both
    // the row and its label.
    const isPriced = input !== null && output !== null;
    return {
      value: entry.value,
      brand: entry.engine,
      name,
      tag,
      price: isPriced ? `${input} / ${output}` : '',
      accessibilityLabel: joinWithDots(
        name,
        tag,
        isPriced && `${copy.input} ${input} · ${copy.output} ${output} ${copy.unit}`,
      ),
    };
  });
}

export function ownKeyRows(keys: readonly ModelKey[], language: ContentLanguage): ModelRow[] {
  const copy = modelKeysCopy(language);
  return keys.flatMap((key) => {
    const { id, provider, hint, models } = key;
    const keyName = modelKeyName(key, copy);
    // Compares the names as displayed, so a name that stands in for an empty one counts too. The
    // id check keeps a key from matching itself.
    const hasSameNameAsAnother = keys.some(
      (other) => other.id !== id && modelKeyName(other, copy) === keyName,
    );
    const tag = hasSameNameAsAnother && hint ? `${keyName} ••••${hint}`.trim() : keyName;
    return (models ?? []).flatMap((model) => {
      // Key `k1` with model `a:b` gives `byok:k1:a:b`. A model for which `byokModel` returns
      // nothing gets no row.
      const entry = byokModel(`byok:${id}:${model.id}`);
      if (!entry) return [];
      const name = entry.displayName;
      return {
        value: entry.value,
        brand: byokBrand(provider),
        name,
        tag,
        price: '',
        accessibilityLabel: joinWithDots(name, tag),
      };
    });
  });
}
