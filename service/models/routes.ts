import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { checkedModels, isProvider, isPublicAddress, MOST_KEYS, modelsOffered } from './keyRules';
import type { ModelKey } from './state';

/** Credits per million tokens. One model has no price, another only half of it. */
const PRICES: Readonly<Record<string, { input: number | string | null; output: number | string | null }>> = {
  'deepseek:deepseek-v4.1-flash-1017': { input: 60, output: '240' },
  'claude:claude-sonnet-5-5': { input: 1500, output: 7500 },
  'claude:claude-opus-5-5': { input: 2500, output: 12500.4 },
  'claude:claude-fable-5-2': { input: 5000, output: 25000 },
  'gpt:gpt-6.1-terra': { input: 625, output: 5000 },
  'gpt:gpt-6.2-sol': { input: 1250, output: 10000 },
  'gpt:gpt-6.2-astra': { input: 7500, output: null },
};

export function modelRoutes({ state: { models: state } }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/chat-models/prices', (c) => {
    signedIn(c);
    return c.json({ models: PRICES });
  });

  const record = ({ accountId: _, models, ...key }: ModelKey) => ({
    ...key,
    models: models.map((id) => ({ id })),
  });
  const isOffered = (c: ApiContext) => c.env.port === 'international';
  const ownKeys = (accountId: string) => state.keys.filter((one) => one.accountId === accountId);
  const keyOf = (c: ApiContext) => {
    const { id: accountId } = signedIn(c);
    if (!isOffered(c)) return refuse(403, 'UNAVAILABLE');
    return ownKeys(accountId).find((one) => one.id === c.req.param('id')) ?? refuse(404, 'NOT_FOUND');
  };

  routes.get('/model-keys', (c) => {
    const account = signedIn(c);
    const enabled = isOffered(c);
    return c.json({ enabled, items: enabled ? ownKeys(account.id).map(record) : [] });
  });

  routes.post('/model-keys', async (c) => {
    const { id: accountId } = signedIn(c);
    if (!isOffered(c)) return refuse(403, 'UNAVAILABLE');
    const body = await readBody(c);
    const provider = textOf(body.provider);
    const secret = textOf(body.api_key);
    if (!isProvider(provider)) return refuse(400, 'UNAVAILABLE');
    if (!secret || /\s/.test(secret)) return refuse(400, 'INVALID_KEY');
    if (provider === 'custom' && !isPublicAddress(textOf(body.base_url))) return refuse(400, 'INVALID_URL');
    if (ownKeys(accountId).length >= MOST_KEYS) return refuse(409, 'TOO_MANY_KEYS');
    if (secret.includes('bad')) return refuse(400, 'KEY_REJECTED');
    // Only the last characters are stored, to tell keys apart.
    const key = { id: randomUUID(), accountId, name: '', provider, hint: secret.slice(-4), models: [] };
    state.keys.push(key);
    return c.json({ item: record(key), available: modelsOffered(key).available });
  });

  routes.get('/model-keys/:id/available', (c) => c.json(modelsOffered(keyOf(c))));

  routes.put('/model-keys/:id', async (c) => {
    const key = keyOf(c);
    key.models = checkedModels(textsOf((await readBody(c)).models));
    return c.json({ item: record(key) });
  });

  routes.delete('/model-keys/:id', (c) => {
    const key = keyOf(c);
    state.keys = state.keys.filter((one) => one !== key);
    // New chats fall back to the default model. Existing ones report that theirs is gone.
    const { preferences } = signedIn(c);
    if (preferences.model?.startsWith(`byok:${key.id}:`)) preferences.model = null;
    return c.json({ success: true });
  });

  return routes;
}
