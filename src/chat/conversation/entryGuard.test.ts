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
  ['the first chat opens normally', {}, [], 'normal', { armed: at('a') }],
  ['a chat that crashed the app opens in safe mode', { armed: at('a', 5) }, [], 'safe', { tripped: at('a') }],
  [
    'another chat opens normally after a crash',
    { armed: at('b', 5) },
    [],
    'normal',
    { armed: at('a'), tripped: at('b') },
  ],
  ['changing chats without a crash', { armed: at('b', 5) }, ['b'], 'normal', { armed: at('a') }],
  [
    'the crashed chat again within a day',
    { tripped: at('a', old + 1) },
    [],
    'safe',
    { tripped: at('a', old + 1) },
  ],
  ['the crashed chat a day later', { tripped: at('a', old) }, [], 'normal', { armed: at('a') }],
])('%s', (_, state, openedHere, mode, next) => {
  expect(resolveEntryGuard(state, 'a', NOW, new Set(openedHere))).toEqual({ mode, next });
});

test("leaving one chat doesn't remove the mark of the next", () => {
  const state = { armed: at('b'), tripped: at('c') };
  expect(disarmEntryGuardState(state, 'a')).toBe(state);
  expect(disarmEntryGuardState(state, 'b')).toEqual({ tripped: at('c') });
});

test('an unreadable mark is ignored, and a chat that opened without a crash leaves none', async () => {
  const key = 'qel.entryCrashGuard.v1';
  await keyValueStorage.setItem(key, '{"armed":');
  const mode = armEntryGuard('a');
  await disarmEntryGuard('a');
  expect(await mode).toBe('normal');
  expect(await keyValueStorage.getItem(key)).toBeNull();
});
