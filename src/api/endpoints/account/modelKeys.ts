/*
 * Manages the users' own keys for model providers: listing, adding, choosing models and deleting.
 * The full key is sent once, when it is created; later calls name it by its id, and what is read
 * back has only a hint. Calls that wait for the provider get a longer timeout than the list.
 */
import { path } from '@/api/request/callPaths';
import { type CallOptions, get, post, put, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { anything, flag, id, list, otherwise, type Read, record, text } from '@/lib/readers';

/** The server asks the provider of the key's models before it answers. */
const PROVIDER_TIMEOUT_MS = 45_000;

const models = list(record({ id }));

const modelKey = record(
  { id },
  {
    name: text,
    provider: text,
    /** The last characters of the key, to tell keys apart. */
    hint: text,
    models,
    base_url: text,
  },
);
export type ModelKey = Read<typeof modelKey>;

const keyList = record({}, { enabled: flag, items: list(modelKey) });
const availableModels = record(
  {},
  {
    available: models,
    error: text,
  },
);

export const modelKeyCalls = {
  async listModelKeys(opts?: CallOptions) {
    const answer = await get('/model-keys', otherwise(keyList, {}), { ...opts, timeoutMs: SHORT_TIMEOUT_MS });
    // Callers get a complete object even if fields are missing: `enabled` is then false and
    // `items` an empty array.
    return { enabled: answer.enabled === true, items: answer.items ?? [] };
  },
  // Sent without `retryOnce`, because the body has no id by which a repeated creation could be
  // recognized.
  createModelKey: (body: { provider: string; api_key: string; base_url?: string }, opts?: CallOptions) =>
    post('/model-keys', body, record({}, { item: modelKey, available: models }), {
      ...opts,
      timeoutMs: PROVIDER_TIMEOUT_MS,
    }),
  getModelKeyAvailable: (keyId: string, opts?: CallOptions) =>
    get(path`/model-keys/${keyId}/available`, availableModels, { ...opts, timeoutMs: PROVIDER_TIMEOUT_MS }),
  // Sends the whole selection, not a difference, so a repeat asks for the same result.
  updateModelKey: (keyId: string, modelIds: readonly string[], opts?: CallOptions) =>
    retryOnce(() =>
      put(path`/model-keys/${keyId}`, { models: modelIds }, record({}, { item: modelKey }), opts),
    ),
  deleteModelKey: (keyId: string, opts?: CallOptions) =>
    retryOnce(() => remove(path`/model-keys/${keyId}`, anything, opts)),
};
