import { rememberAppSite } from '@/api/origins/networkHints';
import { ApiError } from '@/api/request/apiError';
import { retryWhileMoving } from './movingChats';

const isMoving = (retryAfter?: number) =>
  Object.assign(new ApiError(409, 'Moving', { code: 'CONVERSATION_MOVING' }), { retryAfter });

beforeEach(() => {
  jest.useFakeTimers();
  rememberAppSite(true);
});
afterEach(() => jest.useRealTimers());

test.each([
  ['the server asks for less than a second', 0.2, 1000],
  ['the server names no time', undefined, 3000],
  ['the server asks for two minutes', 120, 30_000],
])(
  'a change to a chat that is being moved is repeated later, and the user is told: %s',
  async (_, after, waitMs) => {
    const change = jest.fn().mockRejectedValueOnce(isMoving(after)).mockResolvedValue('saved');
    const notify = jest.fn();
    const done = retryWhileMoving(change, notify);
    await jest.advanceTimersByTimeAsync(waitMs - 1);
    expect([notify.mock.calls.length, change.mock.calls.length]).toEqual([1, 1]);
    await jest.advanceTimersByTimeAsync(1);
    expect(await done).toBe('saved');
  },
);
