export type KeyProvider = {
  id: string;
  name: string;
  /** Its mark, where there is one. */
  brand?: string;
  /** How its keys begin. */
  sample?: string;
};

/** Whose keys people can use, in the order in which they are offered. */
export const BYOK_PROVIDERS: readonly KeyProvider[] = [
  { id: 'openai', name: 'OpenAI', brand: 'gpt', sample: 'sk-…' },
  { id: 'anthropic', name: 'Anthropic', brand: 'claude', sample: 'sk-ant-…' },
  { id: 'openrouter', name: 'OpenRouter', brand: 'openrouter', sample: 'sk-or-…' },
  { id: 'deepseek', name: 'DeepSeek', brand: 'deepseek', sample: 'sk-…' },
  { id: 'xai', name: 'xAI', brand: 'xai', sample: 'xai-…' },
  // Any other address that speaks the same language. What it is called depends on the language.
  { id: 'custom', name: '' },
];

export const byokProvider = (id: string | null | undefined): KeyProvider | null =>
  BYOK_PROVIDERS.find((provider) => provider.id === id) ?? null;

/** What `ModelBrand` draws for a provider; a plain key for one without a mark. */
export const byokBrand = (id: string | null | undefined): string => byokProvider(id)?.brand ?? 'byok';
