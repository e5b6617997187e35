/*
 * Lets an account list connectors, look at one with its endpoints, mark favorites and try an
 * endpoint out. These routes ask for the account first and look up the connector after that.
 * Connectors come from the catalogue at each request, while favorites and the logo revision live
 * in the service's shared state. Once the endpoint is found, a trial call answers with HTTP 200
 * even when it fails: `ok` and `status` in the body tell the result.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiContext, type ApiEnv, isRecord, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { connectorCatalogue } from './catalogue';
import { answerText, endpointsOf, exampleText } from './endpoints';

const CALL_MS = 1000;
/** A parameter with one of these values causes the failure. */
const FAILURES = new Map([
  ['402', 'Out of credits'],
  ['429', 'Too many requests'],
  ['502', 'The source did not answer'],
]);

/**
 * `c.json` would encode the finished text a second time, as one quoted string.
 */
const json = (c: ApiContext, text: string) => c.body(text, 200, { 'Content-Type': 'application/json' });

export function connectorRoutes({ state: { connectors: state } }: Service) {
  const routes = new Hono<ApiEnv>();
  // A function, so that each answer carries the revision of that moment and not the one at
  // startup.
  const revision = () => `logos-${state.logoRevision}`;

  const recordOf = (account: Account, connector: ReturnType<typeof connectorCatalogue>[number]) => ({
    ...connector,
    favorited: state.favorites.some(
      ({ accountId, connectorId }) => accountId === account.id && connectorId === connector.id,
    ),
  });
  const connectorOf = (c: ApiContext) =>
    connectorCatalogue().find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'Source not found');

  routes.get('/connectors/platforms', (c) => {
    const account = signedIn(c);
    const platforms = connectorCatalogue().map((connector) => recordOf(account, connector));
    // With `logos=0` just `vb` remains of a logo, and the whole logos can be had from
    // `/connectors/logos`. Connectors without one pass unchanged.
    const bare = platforms.map(({ logo, ...rest }) => (logo ? { ...rest, logo: { vb: logo.vb } } : rest));
    return c.json({ platforms: c.req.query('logos') === '0' ? bare : platforms, logo_rev: revision() });
  });

  routes.get('/connectors/logos', (c) => {
    signedIn(c);
    const logos = connectorCatalogue().flatMap(({ id, logo }) => (logo ? [[id, logo]] : []));
    return c.json({ rev: revision(), logos: Object.fromEntries(logos) });
  });

  routes.get('/connectors/platforms/:id', (c) => {
    const account = signedIn(c);
    const connector = connectorOf(c);
    return c.json({ ...recordOf(account, connector), api_endpoints: endpointsOf(connector.id) });
  });

  routes.get('/connectors/platforms/:id/example', (c) => {
    signedIn(c);
    const found = endpointsOf(connectorOf(c).id).find(({ id }) => id === c.req.query('endpoint'));
    return found?.has_example ? json(c, exampleText()) : refuse(404, 'No example');
  });

  routes.post('/connectors/platforms/:id/call', async (c) => {
    signedIn(c);
    const connector = connectorOf(c);
    const { endpoint, params } = await readBody(c);
    const called =
      endpointsOf(connector.id).find(({ id }) => id === endpoint) ?? refuse(404, 'Unknown endpoint');
    const given = isRecord(params) ? params : {};
    await wait(CALL_MS);
    // A required parameter sent as anything but text, such as a number, counts as missing.
    const missing = called.params?.find(({ name, required }) => required && !textOf(given[name]));
    // Looks at each value whatever its name, but only text can match: `limit: '429'` causes the
    // failure, `limit: 429` doesn't.
    const failed = Object.values(given).find((value) => FAILURES.has(textOf(value)));
    // Comes before the asked failure: a search with `limit: '429'` but no `q` gives 400.
    if (missing)
      return c.json({ ok: false, status: 400, error: `${missing.name} is required`, elapsed_ms: 12 });
    if (failed) {
      const status = textOf(failed);
      return c.json({ ok: false, status: Number(status), error: FAILURES.get(status), elapsed_ms: 940 });
    }
    // Joined as text, since a round through objects would spoil the long ids.
    return json(c, `{"ok":true,"status":200,"elapsed_ms":${CALL_MS},"data":${answerText(given)}}`);
  });

  routes.put('/connectors/platforms/:id/favorite', async (c) => {
    const account = signedIn(c);
    const { id } = connectorOf(c);
    const favorited = (await readBody(c)).favorited === true;
    // Taking the old entry out first keeps at most one per account and connector, however often
    // the request is repeated.
    state.favorites = state.favorites.filter(
      ({ accountId, connectorId }) => accountId !== account.id || connectorId !== id,
    );
    if (favorited) state.favorites.push({ accountId: account.id, connectorId: id });
    return c.json({ ok: true, favorited });
  });

  return routes;
}

export function connectorSwitches({ state: { connectors: state }, changed }: Service) {
  const routes = new Hono<ApiEnv>();
  routes.post('/logos', (c) => {
    state.logoRevision += 1;
    changed();
    return c.json({ success: true });
  });
  return routes;
}
