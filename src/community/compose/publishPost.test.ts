/*
 * Checks the two ways in which publishing depends on what the server already has: finding out
 * after a lost answer whether the post exists, and mixing texts edited here with newer ones from
 * elsewhere. The API calls are replaced by prepared answers.
 */
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { publishPost, textsToPublish } from './publishPost';

/**
 * The spaces matter: the request trims them, so the server's 'Rowing' has to count as equal to '
 * Rowing '.
 */
const texts = { headline: ' Rowing ', caption: '' };

test.each([
  ['published after all', { post_id: 'post', headline: 'Rowing' }, true],
  ['still as it was before', { post_id: 'post', headline: 'Old' }, false],
  ['not published', {}, false],
])('after a lost answer, the app checks whether the post is published: %s', async (_, found, isDone) => {
  // The failure is the one to be reported when the lookup doesn't find the post with these texts.
  jest.spyOn(api, 'communityPublish').mockRejectedValueOnce(new ApiError(0, 'offline'));
  jest.spyOn(api, 'communityPublished').mockResolvedValueOnce(found);
  const published = publishPost('me', { kind: 'app', id: 'app', title: '' }, texts);
  if (isDone) await published;
  else await expect(published).rejects.toThrow('offline');
});

test('texts that were not changed here keep changes from other devices', async () => {
  const filled = { headline: 'Old', caption: 'Old' };
  const newest = { post_id: 'post', headline: 'Old', caption: 'From the tablet' };
  jest.spyOn(api, 'communityPublished').mockResolvedValueOnce(newest);
  const app = { kind: 'app', id: 'app', title: '' } as const;
  // Only the headline differs from `filled`, so the caption is taken from `newest`.
  expect(await textsToPublish('me', app, { ...filled, headline: 'New' }, filled)).toEqual({
    headline: 'New',
    caption: 'From the tablet',
  });
});
