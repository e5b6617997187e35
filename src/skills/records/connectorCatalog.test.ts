/*
 * Checks where the logos of the connector catalog come from and which requests that takes, using a
 * server that gives prepared answers and records what it receives. Each test starts with fresh
 * modules, because the logos loaded last are kept in a variable of the module.
 */
import { QueryClient } from '@tanstack/react-query';
import { recordingServer } from '@test/recordingServer';
import type { ConnectorCatalog } from './connectorRecords';

const server = recordingServer();

let client: QueryClient;
let read: () => Promise<ConnectorCatalog>;
beforeEach(() => {
  // Without the reset, logos of "r1" from one test would spare the next its request. Both modules
  // are required afterwards, since copies loaded earlier would have a state of their own.
  jest.resetModules();
  const catalog: typeof import('./connectorCatalog') = require('./connectorCatalog');
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  void session.setAuth({ id: 'u' }, 'access', 'refresh');
  client = new QueryClient();
  read = () => catalog.fetchConnectorCatalog(client, 'u');
});

/**
 * "a" has a logo whose drawing is left out, "b" has none.
 */
const listWithoutLogos = (revision: string) => ({
  body: { logo_rev: revision, platforms: [{ id: 'a', logo: { vb: '0 0 9 9' } }, { id: 'b' }] },
});
const fullList = {
  body: { logo_rev: 'r1', platforms: [{ id: 'a', logo: { vb: '0 0 9 9', body: '<full/>' } }] },
};
const LIST = 'GET /connectors/platforms?logos=0';
const LOGOS = 'GET /connectors/logos?rev=r1';
const EVERYTHING = 'GET /connectors/platforms';

const bodies = ({ platforms }: ConnectorCatalog) => platforms?.map(({ logo }) => logo?.body ?? null);

test('logos are loaded only once for each revision', async () => {
  server.answer(
    listWithoutLogos('r1'),
    { body: { rev: 'r1', logos: { a: '<a/>' } } },
    listWithoutLogos('r1'),
  );
  expect(bodies(await read())).toEqual(['<a/>', null]);
  // The second read sends no request for logos; the view box comes from the list.
  const [first] = (await read()).platforms ?? [];
  expect(first?.logo).toEqual({ vb: '0 0 9 9', body: '<a/>' });
  expect(server.received).toEqual([LIST, LOGOS, LIST]);
});

test.each([
  ['uses logos that are cached on the device', { vb: '', body: '<old/>' }, ['<old/>', null], [LIST]],
  ['loads logos that are missing in the cached list', { vb: '' }, ['<a/>', null], [LIST, LOGOS]],
])('%s', async (_, logo, expected, requests) => {
  // The revision fits in both rows, so only the missing `body` makes the second one load logos.
  client.setQueryData(['connectors', 'u'], { logo_rev: 'r1', platforms: [{ id: 'a', logo }] });
  server.answer(listWithoutLogos('r1'), { body: { rev: 'r1', logos: { a: '<a/>' } } });
  expect(bodies(await read())).toEqual(expected);
  expect(server.received).toEqual(requests);
});

test.each([
  ['fail', { status: 500 }],
  ['are missing', { body: { rev: 'r1', logos: {} } }],
])('loads the full list when the logos %s', async (_, logos) => {
  // An empty answer counts as a failure here, because the list announces a logo for "a".
  server.answer(listWithoutLogos('r1'), logos, fullList);
  expect(bodies(await read())).toEqual(['<full/>']);
  expect(server.received).toEqual([LIST, LOGOS, EVERYTHING]);
});
