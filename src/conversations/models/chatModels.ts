import { cnSite } from './mainlandSite';
import {
  BARE_VALUES,
  CHAT_REASONING_EFFORTS,
  type ChatEffort,
  type ChatModelEntry,
  GLOBAL_MODELS,
  HYBRID,
  MAINLAND_MODELS,
  type OwnKeyModelEntry,
  PREMIUM,
  REPLACED_MODELS,
} from './modelCatalogue';

/** The stored choice of a chat. `model` may be a value that is no longer offered. */
export type ChatSelection = { model: string; effort: string };

const OWN_KEY = 'byok:';

export function byokModel(value: string): OwnKeyModelEntry | null {
  const [, keyId, modelId] = value.match(/^byok:([^:]+):(.+)$/s) ?? [];
  if (!keyId || !modelId) return null;
  return {
    engine: 'byok',
    tier: 'byok',
    keyId,
    modelId,
    model: value.slice(OWN_KEY.length),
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
  const own = byokModel(value);
  if (own) return own;

  const [engine, model] = value.split(':');
  if (engine === HYBRID.engine) return HYBRID;
  const current = model && REPLACED_MODELS.get(model);
  if (current) return PREMIUM.find((entry) => entry.value === `${engine}:${current}`) ?? HYBRID;
  return (
    PREMIUM[BARE_VALUES.indexOf(value)] ?? GLOBAL_MODELS.find((entry) => entry.value === value) ?? HYBRID
  );
}

/** The value doesn't depend on the effort. */
export const sendModel = (value: string | null | undefined, _effort?: string | null) =>
  chatModel(value).value;

const rank = (effort: string | null | undefined) =>
  CHAT_REASONING_EFFORTS.findIndex((known) => known === (effort ?? null));

const highestUpTo = ({ efforts, effort }: ChatModelEntry, wanted: string | null | undefined): ChatEffort =>
  efforts.findLast((offered) => rank(offered) <= rank(wanted)) ?? effort;

export function chatEffort(effort: string | null | undefined, value: string | null | undefined): ChatEffort {
  return highestUpTo(chatModel(value), effort);
}

export function switchEffort(
  effort: string | null | undefined,
  from: string | null | undefined,
  to: string | null | undefined,
): ChatEffort {
  const target = chatModel(to);
  if (target === HYBRID && chatModel(from) !== HYBRID) return HYBRID.effort;
  const used = chatEffort(effort, from);
  return used === 'max' && !target.efforts.includes('max')
    ? highestUpTo(target, used)
    : chatEffort(effort, to);
}

export const chatModels = () => (cnSite() ? MAINLAND_MODELS : GLOBAL_MODELS);

export function chatModelsKey(): string {
  let hash = 5381;
  const values = chatModels()
    .map(({ value }) => value)
    .join(',');
  for (let i = 0; i < values.length; i += 1) hash = (Math.imul(hash, 33) ^ values.charCodeAt(i)) >>> 0;
  return hash.toString(36);
}

const byScript = (language: string, simplified: string, traditional: string, other: string) =>
  language === 'zh-TW' ? traditional : language.startsWith('zh') ? simplified : other;

export const modelDisplayName = (entry: ChatModelEntry, language: string) =>
  entry.engine === 'palvu' ? byScript(language, '自动', '自動', 'Auto') : entry.displayName;
export const modelMenuName = modelDisplayName;
