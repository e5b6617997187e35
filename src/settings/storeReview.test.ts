import { reviewing } from '@test/platform/system/reviewDialog';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { noteGoodReply, rateAppLabel } from './storeReview';

const DAY = 86_400_000;
const START = Date.UTC(2026, 2, 5);

beforeEach(() => {
  jest.useFakeTimers({ now: START });
  reviewing.available = true;
  reviewing.asked = 0;
});
afterEach(() => jest.useRealTimers());

async function praiseOn(...days: readonly number[]) {
  for (const day of days) {
    jest.setSystemTime(START + day * DAY);
    await noteGoodReply();
    await jest.advanceTimersByTimeAsync(800);
  }
}

test.each([
  ['the first good reply asks for nothing', [0], 0],
  ['the second does', [0, 0], 1],
  ['then nothing is asked for 120 days', [0, 0, 1, 119], 1],
  ['after which the next one asks again', [0, 0, 120], 2],
])('%s', async (_, days, asked) => {
  await keyValueStorage.removeItem('duriv.storeReview.v1');
  await praiseOn(...days);
  expect(reviewing.asked).toBe(asked);
});

test('a damaged count starts again, and nobody is asked while the store is unavailable', async () => {
  await keyValueStorage.setItem('duriv.storeReview.v1', '{"ups":"9","askedAt":-1');
  reviewing.available = false;
  await praiseOn(0, 0, 0);
  expect(reviewing.asked).toBe(0);
  reviewing.available = true;
  await praiseOn(0);
  expect(reviewing.asked).toBe(1);
});

test.each([
  ['zh-TW', '給纳沃AI評分'],
  ['zh-CN', '给纳沃AI评分'],
  ['ja', 'Rate QEL AI'],
])('the row in %s', (language, label) => {
  expect(rateAppLabel(language)).toBe(label);
});
