import { session } from '@/api/session/session';
import { getChatActivitySnapshot } from '@/conversations/activity/activityStore';
import { detailedStreamsBusy } from '@/conversations/activity/detailedStreams';
import { activitySnapshotAt } from '../calm/quiescence';

/** Shows whether this device already knows of all running replies: see `caughtUp`. */
export const streamFacts = () => ({
  signedIn: session.getUserId() !== null,
  streamConnected: getChatActivitySnapshot().connection === 'connected',
  snapshotAt: activitySnapshotAt(),
});

const RUNNING = ['connecting', 'streaming', 'settling'];

export function replyRunning(): boolean {
  if (detailedStreamsBusy()) return true;
  const { activities, streamingIds } = getChatActivitySnapshot();
  return streamingIds.size > 0 || [...activities.values()].some(({ phase }) => RUNNING.includes(phase));
}
