import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 10 * 60_000;

/** Undefined while loading, null if calls aren't allowed. */
function useCallConfig(userId: string, enabled: boolean) {
  const { data, isLoading } = useQuery({
    queryKey: ['voice-call-config', userId],
    queryFn: ({ signal }) => api.voiceCallConfig({ signal }),
    enabled: enabled && userId !== '',
    staleTime: FRESH_MS,
    retry: 1,
  });
  if (isLoading) return undefined;
  return data?.enabled ? data : null;
}

/** Undefined while loading. */
export function useVideoCallOffered(userId: string): boolean | undefined {
  const config = useCallConfig(userId, true);
  return config === undefined ? undefined : config?.video === true;
}

/** False while loading. */
export const useVideoCallAllowed = (userId: string, enabled = true): boolean =>
  useCallConfig(userId, enabled)?.video === true;

/** Whether the assistant can see the user's camera and screen during a voice call. */
export function useVoiceCallVision(userId: string, enabled = true) {
  const config = useCallConfig(userId, enabled);
  const camera = config?.camera === true;
  return { camera, screen: camera && config?.screen === true };
}
