import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { useViewerVisible } from '@/computers/live-frame/useViewerVisible';
import { activityStore } from '@/conversations/activity/activityStore';

const POLL_MS = 4000;

/** Whether a reply is running in a chat. Polls the server while the event stream is disconnected. */
export function useIsReplyRunning(conversationId: string): boolean {
  const streamed = activityStore.use(({ activities }) => activities.get(conversationId)?.isStreaming);
  const isStreamConnected = activityStore.use(({ connection }) => connection === 'connected');
  const { data: polled } = useQuery({
    queryKey: ['reply-running', conversationId],
    queryFn: async () => {
      const { is_streaming, unknown } = await api.streamingStatus(conversationId);
      if (unknown) throw new Error('The server does not know');
      return is_streaming === true;
    },
    enabled: useViewerVisible() && conversationId !== '',
    refetchInterval: isStreamConnected ? false : POLL_MS,
    staleTime: 0,
    retry: false,
  });
  const isRunning = isStreamConnected ? (streamed ?? polled) : (polled ?? streamed);
  return isRunning ?? false;
}
