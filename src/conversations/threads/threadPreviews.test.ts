import { replacesPreview, withIdleThreads, withThreadPreviews } from './threadPreviews';

const pageOf = (last_msg: string, last_at?: string) => ({
  threads: [{ id: 'c', kind: 'ai', last_msg, last_at, is_streaming: true }],
});

test.each([
  ['older than the preview', 'Old', '2024-03-05 10:00:00', 'New'],
  ['without a time', 'Old', undefined, 'New'],
  ['as new as the preview', 'Newest', '2024-03-05 10:01:00.000000', null],
  ['the same message, without a time', ' New ', undefined, null],
])('the list is %s', (_, text, at, shown) => {
  const page = pageOf(text, at);
  const previews = new Map([['c', { content: [{ text: 'New' }], at: '2024-03-05T10:01:00Z' }]]);
  const result = withThreadPreviews(page, previews);
  expect(result.outdatedIds).toEqual(shown ? [] : ['c']);
  if (shown)
    expect(result.page.threads[0]).toMatchObject({ last_msg: shown, last_at: '2024-03-05T10:01:00Z' });
  else expect(result.page).toBe(page);
});

test('an older preview does not replace a newer one', () => {
  const preview = (at: string) => ({ content: '', at });
  expect(replacesPreview(preview('2024-03-05T10:01:00Z'), preview('2024-03-05 10:00:00'))).toBe(false);
  expect(replacesPreview(preview('2024-03-05T10:01:00Z'), preview('soon'))).toBe(true);
});

test('a thread known to be idle shows no running reply', () => {
  const page = pageOf('Hi');
  expect(withIdleThreads(page, () => true).threads[0]?.is_streaming).toBe(false);
  expect(withIdleThreads(page, () => false)).toBe(page);
});
