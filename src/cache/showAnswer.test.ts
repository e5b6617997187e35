/*
 * Covers an answer that arrives during the first load: with nothing cached the updater returns
 * undefined, so the cancelled request must be repeated for its observer.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { showAnswer } from './showAnswer';

test('if the first load was cancelled, the data are loaded again', async () => {
  const client = new QueryClient();
  const queryKey = ['bots'] as const;
  const stop = new QueryObserver(client, { queryKey, queryFn: async () => ['new'] }).subscribe(() => {});
  await showAnswer<string[]>(client, queryKey, (shown) => shown && [...shown, 'new']);
  await new Promise(setImmediate);
  expect(client.getQueryData(queryKey)).toEqual(['new']);
  stop();
  client.clear();
});
