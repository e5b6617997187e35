import { QueryClient } from '@tanstack/react-query';
import { ApiError } from '@/api/request/apiError';
import { modelKeysError } from './modelKeysCopy';
import { forgetModelKey, modelKeysQueryKey, storeModelKey } from './useModelKeys';

const fullText = 'You’ve reached the maximum number of keys.';

test.each([
  ['a code as the detail', new ApiError(409, 'No', { detail: 'TOO_MANY_KEYS' }), fullText],
  ['a code of its own', new ApiError(409, 'No', { code: 'TOO_MANY_KEYS' }), fullText],
  ['words in place of a code', new ApiError(409, 'No', { detail: 'Full', code: 'TOO_MANY_KEYS' }), 'Sorry'],
  ['no answer', new ApiError(0, 'Network error: lost'), 'Sorry'],
  ['a name that every record has', new ApiError(400, 'No', { detail: 'toString' }), 'Sorry'],
  ['nothing', null, 'Sorry'],
])('the sentence for %s', (_, failure, sentence) => {
  expect(modelKeysError(failure, 'en', 'Sorry')).toBe(sentence);
});

test('a stored key keeps its place, and a list that was asked for before does not bring back a deleted one', async () => {
  const client = new QueryClient();
  const queryKey = modelKeysQueryKey('anna');
  const ids = () => client.getQueryData<{ items: { id: string }[] }>(queryKey)?.items.map(({ id }) => id);
  await storeModelKey(client, 'anna', { id: 'a' });
  expect(ids()).toBeUndefined();

  const before = { enabled: true, items: [{ id: 'a' }, { id: 'b' }] };
  client.setQueryData(queryKey, before);
  let answer = () => {};
  const reading = client
    .fetchQuery({
      queryKey,
      queryFn: () =>
        new Promise((resolve) => {
          answer = () => resolve(before);
        }),
    })
    .catch(() => {});
  await storeModelKey(client, 'anna', { id: 'a', name: 'Work' });
  await storeModelKey(client, 'anna', { id: 'c' });
  await forgetModelKey(client, 'anna', 'b');
  answer();
  await reading;
  expect(ids()).toEqual(['a', 'c']);
  client.clear();
});
