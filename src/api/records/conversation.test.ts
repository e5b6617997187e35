import { normalizeConversation } from './conversation';

test('a search hit, with missing and invalid fields', () => {
  const found = normalizeConversation({
    id: 42,
    title: null,
    last_activity_time: '2026-01-02T00:00:00',
    updated_at: '2026-01-03T00:00:00',
    snippet: '[地图] Rome',
    message_id: 0,
    excerpt: 'Rome',
    conversation_hits: '3',
    sender: 'Ana',
    incognito: true,
    project_id: 7,
    internal: 'dropped',
  });
  expect(found).toMatchObject({
    id: '42',
    title: null,
    updated_at: '2026-01-02T00:00:00',
    snippet: '[Map] Rome',
    excerpt: 'Rome',
    ranges: [],
    terms: [],
    incognito: true,
    project_id: '7',
    pinned: false,
  });
  expect(found?.message_id).toBeUndefined();
  for (const dropped of ['conversation_hits', 'sender', 'internal', 'access']) {
    expect(found).not.toHaveProperty(dropped);
  }
});

test('other conversations have no fields of a search hit', () => {
  const plain = normalizeConversation({ id: 'a', snippet: '' });
  expect(plain?.snippet).toBe('');
  expect(plain).not.toHaveProperty('excerpt');
  expect(plain).not.toHaveProperty('ranges');
});

test.each([null, 'gone', { title: 'without an id' }])('not a conversation: %j', (value) => {
  expect(normalizeConversation(value)).toBeUndefined();
});
