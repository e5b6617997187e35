export type KeyProvider = {
  id: string;
  name: string;
  /** The name of its logo. */
  brand?: string;
  /** How its keys begin. */
  sample?: string;
};

export const BYOK_PROVIDERS: readonly KeyProvider[] = [
  { id: 'openai', name: 'OpenAI', brand: 'gpt', sample: 'sk-…' },
  { id: 'anthropic', name: 'Anthropic', brand: 'claude', sample: 'sk-ant-…' },
  { id: 'openrouter', name: 'OpenRouter', brand: 'openrouter', sample: 'sk-or-…' },
  { id: 'deepseek', name: 'DeepSeek', brand: 'deepseek', sample: 'sk-…' },
  { id: 'xai', name: 'xAI', brand: 'xai', sample: 'xai-…' },
  // Any other server with a compatible API. Its name is translated.
  { id: 'custom', name: '' },
];

export const byokProvider = (id: string | null | undefined): KeyProvider | null =>
  BYOK_PROVIDERS.find((provider) => provider.id === id) ?? null;

export const byokBrand = (id: string | null | undefined): string => byokProvider(id)?.brand ?? 'byok';
