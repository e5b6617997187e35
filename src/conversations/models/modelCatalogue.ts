/** The lowest first. */
export const CHAT_REASONING_EFFORTS = ['low', 'medium', 'high', 'xhigh', 'max', 'ultra'] as const;
export type ChatEffort = (typeof CHAT_REASONING_EFFORTS)[number];

type EntryBase = {
  /** The model's id, or for the user's own keys the provider's name for it. */
  model: string;
  name: string;
  displayName: string;
  /** "claude:claude-opus-5-5": stored with a chat and sent to the server. */
  value: string;
  /** The default. */
  effort: ChatEffort;
  efforts: readonly ChatEffort[];
};

export type OwnKeyModelEntry = EntryBase & { engine: 'byok'; tier: 'byok'; keyId: string; modelId: string };
export type ChatModelEntry =
  | (EntryBase & { engine: 'palvu' | 'deepseek' | 'claude' | 'gpt'; tier: 'fast' | 'pro' | 'ultra' })
  | OwnKeyModelEntry;

/** The default model: the server chooses among several ones. "palvu" is its name for that choice. */
export const HYBRID: ChatModelEntry = {
  engine: 'palvu',
  tier: 'pro',
  model: 'deepseek-v4.1-flash',
  name: '纳沃AI 顶级混合模型',
  displayName: '纳沃AI 顶级混合模型',
  value: 'palvu:deepseek-v4.1-flash',
  effort: 'max',
  efforts: ['max'],
};

const DEEPSEEK: ChatModelEntry = {
  engine: 'deepseek',
  tier: 'fast',
  model: 'deepseek-v4.1-flash-1017',
  name: 'DeepSeek V4.1 Flash 1017',
  displayName: 'DeepSeek V4.1 Flash',
  value: 'deepseek:deepseek-v4.1-flash-1017',
  effort: 'max',
  efforts: ['low', 'high', 'max'],
};

const premium = (
  engine: 'claude' | 'gpt',
  tier: 'fast' | 'pro' | 'ultra',
  model: string,
  name: string,
  displayName = name,
): ChatModelEntry => ({
  engine,
  tier,
  model,
  name,
  displayName,
  value: `${engine}:${model}`,
  effort: 'low',
  efforts: CHAT_REASONING_EFFORTS,
});

export const PREMIUM: readonly ChatModelEntry[] = [
  premium('claude', 'fast', 'claude-sonnet-5-5', 'Claude Sonnet 5.5'),
  premium('claude', 'pro', 'claude-opus-5-5', 'Claude Opus 5.5'),
  premium('claude', 'ultra', 'claude-fable-5-2', 'Claude Fable 5.2'),
  premium('gpt', 'fast', 'gpt-6.1-terra', 'GPT-6.1 Terra', 'GPT 6.1 Terra'),
  premium('gpt', 'pro', 'gpt-6.2-sol', 'GPT-6.2 Sol', 'GPT 6.2 Sol'),
  premium('gpt', 'ultra', 'gpt-6.2-astra', 'GPT-6.2 Astra', 'GPT 6.2 Astra'),
];

export const MAINLAND_MODELS: readonly ChatModelEntry[] = [HYBRID, DEEPSEEK];
export const GLOBAL_MODELS: readonly ChatModelEntry[] = [...MAINLAND_MODELS, ...PREMIUM];

/** Old models and their successors. */
export const REPLACED_MODELS: ReadonlyMap<string, string> = new Map([
  ['claude-fable-5', 'claude-fable-5-2'],
  ['claude-fable-5-1', 'claude-fable-5-2'],
  ['claude-opus-5', 'claude-opus-5-5'],
  ['claude-sonnet-5', 'claude-sonnet-5-5'],
  ['gpt-5.6-terra', 'gpt-6.1-terra'],
  ['gpt-6-luna', 'gpt-6.1-terra'],
  ['gpt-5.6-sol', 'gpt-6.2-sol'],
  ['gpt-6-sol', 'gpt-6.2-sol'],
  ['gpt-6.1-sol', 'gpt-6.2-sol'],
  ['gpt-6-astra', 'gpt-6.2-astra'],
]);

/** Old values without an engine, in the order of `PREMIUM`. */
export const VALUES_WITHOUT_ENGINE: readonly string[] = [
  'fast',
  'pro',
  'ultra',
  'gpt-5.6-luna',
  'gpt-5.6-terra',
  'gpt-5.6-sol',
];
