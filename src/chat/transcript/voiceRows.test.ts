import type { SpokenRow } from '@/conversations/calls/spokenRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { placeVoiceRows, unsavedSpeech } from './voiceRows';

const row = (id: string, minute?: number): ChatRow => ({
  id,
  role: 'user',
  at: minute === undefined ? undefined : `2026-05-01T10:${String(minute).padStart(2, '0')}:00Z`,
});

test.each([
  ['by its time, after messages of the same minute', [row('voice-1', 5)], 'a b voice-1 c'],
  ['never above earlier speech', [row('voice-1', 9), row('voice-2', 1)], 'a b c voice-1 voice-2'],
  ['at the end without a time', [row('voice-1')], 'a b c voice-1'],
])('speech of a call is placed %s', (_, spoken, order) => {
  const items = placeVoiceRows([row('a', 1), row('b', 5), row('c', 7)], spoken);
  expect(items.map(({ id }) => id).join(' ')).toBe(order);
});

const said = (turnId: number, role: 'user' | 'assistant', text: string, more = {}): SpokenRow => ({
  call: 1,
  turnId,
  bubble: { id: `voice-${role}-${turnId}`, role, text },
  ...more,
});
const saved = (id: string, role: 'user' | 'assistant', text: string): ChatRow => ({
  id,
  role,
  text,
  persisted: true,
  metadata: { voice: true },
});

test('saved messages replace the speech of a call, also when the call ended before their ids were known', () => {
  const rows = [saved('s1', 'user', 'Yes'), saved('s2', 'assistant', 'Fine'), saved('s3', 'user', 'Yes, go')];
  const spoken = [
    said(1, 'user', 'Yes', { serverId: 's1' }),
    said(1, 'assistant', 'Fine', { serverId: 's2' }),
    said(2, 'user', 'Yes'),
    said(2, 'assistant', 'I go'),
  ];
  const texts = (all: readonly SpokenRow[]) => unsavedSpeech(all, rows).map(({ text }) => text);
  expect(texts(spoken)).toEqual(['Yes', 'I go']);
  expect(texts(spoken.map((row) => ({ ...row, endedAt: 1 })))).toEqual([]);
  expect(texts([said(3, 'user', 'Do it', { inChat: true })])).toEqual([]);
});
