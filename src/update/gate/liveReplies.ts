import { session } from '@/api/session/session';
import { getChatActivitySnapshot } from '@/conversations/activity/activityStore';
import { detailedStreamsBusy } from '@/conversations/activity/detailedStreams';
import { activitySnapshotAt } from '../calm/quiescence';

/** Whether the app receives the events of the account. */
export const streamFacts = () => ({
  signedIn: session.getUserId() !== null,
  streamConnected: getChatActivitySnapshot().connection === 'connected',
  snapshotAt: activitySnapshotAt(),
});

const RUNNING = ['connecting', 'streaming', 'settling'];

/** Whether a reply is running in any chat of the account. */
export function replyRunning(): boolean {
  if (detailedStreamsBusy()) return true;
  const { activities, streamingIds } = getChatActivitySnapshot();
  return streamingIds.size > 0 || [...activities.values()].some(({ phase }) => RUNNING.includes(phase));
}
