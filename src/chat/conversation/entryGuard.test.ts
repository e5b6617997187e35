import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import {
  armEntryGuard,
  disarmEntryGuard,
  disarmEntryGuardState,
  resolveEntryGuard,
  SAFE_MODE_TTL_MS,
} from './entryGuard';

const NOW = 10 * SAFE_MODE_TTL_MS;
const at = (id: string, t = NOW) => ({ id, t });
const old = NOW - SAFE_MODE_TTL_MS;

test.each([
  ['the first entry', {}, [], 'normal', { armed: at('a') }],
  ['an entry that an earlier run did not survive', { armed: at('a', 5) }, [], 'safe', { tripped: at('a') }],
  ['another chat after that', { armed: at('b', 5) }, [], 'normal', { armed: at('a'), tripped: at('b') }],
  ['a change of chats within one run', { armed: at('b', 5) }, ['b'], 'normal', { armed: at('a') }],
  ['again within a day', { tripped: at('a', old + 1) }, [], 'safe', { tripped: at('a', old + 1) }],
  ['a day later', { tripped: at('a', old) }, [], 'normal', { armed: at('a') }],
])('%s', (_, state, own, mode, next) => {
  expect(resolveEntryGuard(state, 'a', NOW, new Set(own))).toEqual({ mode, next });
});

test('leaving one chat does not disarm the next', () => {
  const state = { armed: at('b'), tripped: at('c') };
  expect(disarmEntryGuardState(state, 'a')).toBe(state);
  expect(disarmEntryGuardState(state, 'b')).toEqual({ tripped: at('c') });
});

test('a record that is no record counts as none, and nothing stays behind a good entry', async () => {
  const key = 'qel.entryCrashGuard.v1';
  await keyValueStorage.setItem(key, '{"armed":');
  const entered = armEntryGuard('a');
  await disarmEntryGuard('a');
  expect(await entered).toBe('normal');
  expect(await keyValueStorage.getItem(key)).toBeNull();
});
