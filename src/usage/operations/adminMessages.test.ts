import { readAdminMessage } from './adminMessages';

const page = { nonce: 'n1', ownerId: 'otto', url: 'https://api.example/page?lang=en' };
const proof = { bridgeNonce: 'n1', ownerId: 'otto', pageUrl: page.url };
const request = { ...proof, kind: 'admin-usage-request', id: '1' };
const padded = (length: number) => {
  const empty = JSON.stringify({ ...request, name: '' });
  return { ...request, name: 'x'.repeat(length - empty.length) };
};

test.each<[string, unknown, string | undefined]>([
  ['a greeting without proof', { kind: 'admin-usage-ready' }, 'admin-usage-ready'],
  ['a state', { ...proof, kind: 'admin-usage-state', canGoBack: true }, 'admin-usage-state'],
  ['a request', request, 'admin-usage-request'],
  ['the longest message', padded(16_384), 'admin-usage-request'],
  ['a longer message', padded(16_385), undefined],
  ['an earlier load', { ...request, bridgeNonce: 'n0' }, undefined],
  ['another account', { ...request, ownerId: 'anna' }, undefined],
  ['another address', { ...request, pageUrl: 'https://api.example/page' }, undefined],
  ['an id that is too long', { ...request, id: 'x'.repeat(81) }, undefined],
  ['no id', { ...request, id: '' }, undefined],
  ['an unknown kind', { ...request, kind: 'admin-usage-delete' }, undefined],
])('%s', (_, message, kind) => {
  expect(readAdminMessage(JSON.stringify(message), page)?.kind).toBe(kind);
});

test('before the page has loaded, an empty nonce is not accepted', () => {
  const forged = JSON.stringify({ ...request, bridgeNonce: '' });
  expect(readAdminMessage(forged, { ...page, nonce: '' })).toBeNull();
});
