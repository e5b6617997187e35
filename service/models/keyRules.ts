import { isIP } from 'node:net';
import { refuse } from '../core/http';
import type { State } from '../features';
import type { ModelKey } from './state';

export const MOST_KEYS = 5;
const MOST_MODELS = 20;
const MODEL_ID = /^[A-Za-z0-9@][A-Za-z0-9._:/@+-]{1,199}$/;

const numbered = (count: number, name: string) =>
  Array.from({ length: count }, (_, place) => `${name}-${String(place + 1).padStart(3, '0')}`);

/** Made up: no provider is contacted. */
const OFFERED: Readonly<Record<string, readonly string[]>> = {
  openai: ['gpt-6.2-sol', 'gpt-6.1-terra', 'o-tiny'],
  anthropic: ['claude-opus-5-5', 'claude-sonnet-5-5'],
  openrouter: ['mistral-large-4', 'qwen-5-max:free', ...numbered(198, 'north/star')],
  deepseek: ['deepseek-v4.1', 'deepseek-r3'],
  xai: ['grok-7', 'grok-7-mini'],
  custom: [],
};

export const isProvider = (provider: string) => Object.hasOwn(OFFERED, provider);

export const modelsOffered = ({ provider }: Pick<ModelKey, 'provider'>) => ({
  available: (Object.entries(OFFERED).find(([id]) => id === provider)?.[1] ?? []).map((id) => ({ id })),
  error: provider === 'custom' ? 'The endpoint has no list of models' : '',
});

const LOCAL_HOST = /^(?:localhost|[^.]+|.*\.(?:local|localhost|internal|lan))$/i;
const LOCAL_ADDRESS = /^(?:0\.|10\.|127\.|169\.254\.|192\.168\.|172\.(?:1[6-9]|2\d|3[01])\.)/;

/** A private address would let users reach into the service's own network. */
export function isPublicAddress(address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  if (protocol !== 'https:' || hostname.startsWith('[')) return false;
  return isIP(hostname) ? !LOCAL_ADDRESS.test(hostname) : !LOCAL_HOST.test(hostname);
}

export function checkedModels(models: readonly string[]): string[] {
  if (models.length > MOST_MODELS) return refuse(400, 'TOO_MANY_MODELS');
  if (!models.every((id) => MODEL_ID.test(id))) return refuse(400, 'INVALID_MODEL');
  return [...new Set(models)];
}

/** The model of the owner's own key; null for other models, "" if the key was deleted. */
export function ownKeyModel({ models }: State, model: string | null, ownerId: string): string | null {
  const [, keyId, modelId] = /^byok:([^:]+):(.+)$/s.exec(model ?? '') ?? [];
  if (!keyId || !modelId) return null;
  return models.keys.some((one) => one.id === keyId && one.accountId === ownerId) ? modelId : '';
}
