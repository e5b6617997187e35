import { cnSite } from './mainlandSite';
import {
  CHAT_REASONING_EFFORTS,
  type ChatEffort,
  type ChatModelEntry,
  GLOBAL_MODELS,
  HYBRID,
  MAINLAND_MODELS,
  type OwnKeyModelEntry,
  PREMIUM,
  REPLACED_MODELS,
  VALUES_WITHOUT_ENGINE,
} from './modelCatalogue';

/** The stored choice of a chat. `model` may be a value that is no longer offered. */
export type ChatSelection = { model: string; effort: string };

/** Models that the user pays for with their own API key: "byok:KEY:MODEL" ("bring your own key"). */
const OWN_KEY_PREFIX = 'byok:';

export function byokModel(value: string): OwnKeyModelEntry | null {
  const [, keyId, modelId] = value.match(/^byok:([^:]+):(.+)$/s) ?? [];
  if (!keyId || !modelId) return null;
  return {
    engine: 'byok',
    tier: 'byok',
    keyId,
    modelId,
    model: value.slice(OWN_KEY_PREFIX.length),
    name: modelId,
    displayName: modelId,
    value,
    effort: 'high',
    efforts: ['high'],
  };
}

/** Returns the current model for any stored value, and the default model if there is none. */
export function chatModel(value: string | null | undefined): ChatModelEntry {
  if (!value) return HYBRID;
  const ownKeyModel = byokModel(value);
  if (ownKeyModel) return ownKeyModel;

  const [engine, model] = value.split(':');
  if (engine === HYBRID.engine) return HYBRID;
  const current = model && REPLACED_MODELS.get(model);
  if (current) return PREMIUM.find((entry) => entry.value === `${engine}:${current}`) ?? HYBRID;
  // Both lists have the same order.
  return (
    PREMIUM[VALUES_WITHOUT_ENGINE.indexOf(value)] ??
    GLOBAL_MODELS.find((entry) => entry.value === value) ??
    HYBRID
  );
}

/** The value that the server gets for a stored one. */
export const sendModel = (value: string | null | undefined) => chatModel(value).value;

/** 0 for the lowest effort; -1 if it is unknown. */
const levelOf = (effort: string | null | undefined) =>
  CHAT_REASONING_EFFORTS.findIndex((level) => level === (effort ?? null));

const highestEffortUpTo = (
  { efforts, effort }: ChatModelEntry,
  wanted: string | null | undefined,
): ChatEffort => efforts.findLast((offered) => levelOf(offered) <= levelOf(wanted)) ?? effort;

/** The effort that is used: the stored one, or the next lower one that the model offers. */
export function chatEffort(effort: string | null | undefined, value: string | null | undefined): ChatEffort {
  return highestEffortUpTo(chatModel(value), effort);
}

/** The effort after a change of the model. */
export function switchEffort(
  effort: string | null | undefined,
  from: string | null | undefined,
  to: string | null | undefined,
): ChatEffort {
  const target = chatModel(to);
  if (target === HYBRID && chatModel(from) !== HYBRID) return HYBRID.effort;
  const effectiveEffort = chatEffort(effort, from);
  // If "max" was the model's default, the user gets the highest effort of the new model, too.
  return effectiveEffort === 'max' && !target.efforts.includes('max')
    ? highestEffortUpTo(target, effectiveEffort)
    : chatEffort(effort, to);
}

export const chatModels = () => (cnSite() ? MAINLAND_MODELS : GLOBAL_MODELS);

/** A hash of the list of models, so that prices are loaded again when the list changes. */
export function chatModelsKey(): string {
  let hash = 5381;
  const values = chatModels()
    .map(({ value }) => value)
    .join(',');
  for (let i = 0; i < values.length; i += 1) hash = (Math.imul(hash, 33) ^ values.charCodeAt(i)) >>> 0;
  return hash.toString(36);
}

const inChineseOr = (language: string, simplified: string, traditional: string, other: string) =>
  language === 'zh-TW' ? traditional : language.startsWith('zh') ? simplified : other;

export const modelDisplayName = (entry: ChatModelEntry, language: string) =>
  entry.engine === HYBRID.engine ? inChineseOr(language, '自动', '自動', 'Auto') : entry.displayName;
/** Menus show the same name. */
export const modelMenuName = modelDisplayName;
