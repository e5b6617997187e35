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

/** A chat's choice as it is stored: any model value ever written, and an effort. */
export type ChatSelection = { model: string; effort: string };

const OWN_KEY = 'byok:';

/** A model reached through a key of the user's own: "byok:", the key's id, ":", the model's id. */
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

/** The entry that any stored value means today; the house model when it means none. */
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

/** What to send: the effort doesn't change it. */
export const sendModel = (value: string | null | undefined, _effort?: string | null) =>
  chatModel(value).value;

const rank = (effort: string | null | undefined) =>
  CHAT_REASONING_EFFORTS.findIndex((known) => known === (effort ?? null));

const highestUpTo = ({ efforts, effort }: ChatModelEntry, wanted: string | null | undefined): ChatEffort =>
  efforts.findLast((offered) => rank(offered) <= rank(wanted)) ?? effort;

/** The effort to use with a model: the wanted one, or the nearest below it that the model offers. */
export function chatEffort(effort: string | null | undefined, value: string | null | undefined): ChatEffort {
  return highestUpTo(chatModel(value), effort);
}

/** The effort after a switch of model. */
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

/** The models offered on the site in use. */
export const chatModels = () => (cnSite() ? MAINLAND_MODELS : GLOBAL_MODELS);

/** Changes when the offered models do. */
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
