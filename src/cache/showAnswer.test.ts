import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { showAnswer } from './showAnswer';

test('what could not be changed, since it was being read for the first time, is read after all', async () => {
  const client = new QueryClient();
  const queryKey = ['bots'] as const;
  const stop = new QueryObserver(client, { queryKey, queryFn: async () => ['new'] }).subscribe(() => {});
  await showAnswer<string[]>(client, queryKey, (shown) => shown && [...shown, 'new']);
  await new Promise(setImmediate);
  expect(client.getQueryData(queryKey)).toEqual(['new']);
  stop();
  client.clear();
});
