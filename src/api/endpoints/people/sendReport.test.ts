/*
 * Runs the app's client against a live test service to check that a report isn't filed twice when
 * its answer gets lost.
 */
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';

const service = liveService();

test('a report whose answer was lost is filed once, also when it is sent again', async () => {
  const { international } = service.origins();
  const { api, leave } = await startClient(international, undefined, { follows: false });
  const [post] = (await api.communityFeed()).posts ?? [];
  if (!post) throw new Error('Nobody has posted');
  const about = { post_id: post.id };
  const spam = { reason: 'fraud', details: 'It sells a pill' };

  await service.fail({ path: '/community/report', drop: 1 });
  await expect(api.communityReport(about, spam)).rejects.toThrow();
  await api.communityReport(about, spam);
  await api.communityReport(about, spam);
  await api.communityReport(about, { ...spam, reason: 'other' });

  const { reports } = await (await fetch(`${international}/dev/reports`)).json();
  // Four calls give three reports. The lost one and its repeat count as one; the third call
  // follows a received answer, so it is filed again, and the last has another reason.
  expect(reports.map((one: { reason: string }) => one.reason)).toEqual(['fraud', 'fraud', 'other']);
  leave();
});
