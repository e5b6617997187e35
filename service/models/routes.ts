import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { ApiEnv } from '../core/http';
import type { Service } from '../core/service';

/** Credits for a million tokens. One model has no price, and one only half of it. */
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

  routes.get('/model-keys', (c) => {
    const account = signedIn(c);
    const items = state.keys
      .filter(({ accountId }) => accountId === account.id)
      .map(({ accountId, models, ...key }) => ({ ...key, models: models.map((id) => ({ id })) }));
    return c.json({ enabled: true, items });
  });

  return routes;
}
