import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { BrowserTeach } from '@/api/endpoints/devices/cloudBrowser';
import { useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';

const POLL_MS = { known: 2000, unknown: 10_000 };
const RUNNING_STATUSES: readonly unknown[] = ['recording', 'drafting'];

export const teachRecording = (teach: BrowserTeach | null | undefined): boolean =>
  teach?.status === 'recording';

/** Without an id, asks for the recording that is running now, if any. */
const useBrowserTeach = (enabled = true, sessionId?: string | null) =>
  useQuery({
    queryKey: ['browser-teach', sessionId || 'current'],
    queryFn: () => api.browserTeachState(sessionId),
    enabled,
    refetchInterval: sessionId ? POLL_MS.known : POLL_MS.unknown,
    retry: false,
  });

/** Follows a recording from the state in which a chat or the browser has reported it. */
export function useTeachSession(initial: BrowserTeach) {
  const { t } = useTranslation();
  const { data, refetch } = useBrowserTeach(RUNNING_STATUSES.includes(initial.status), initial.id);
  const [stopped, setStopped] = useState<BrowserTeach | null>(null);
  const { busy, error, attempt } = useAttempt(() => t('bots.failed'));
  const current = data?.teach && (data.teach.id ?? null) === (initial.id ?? null) ? data.teach : initial;
  const stop = ({ discard }: { discard: boolean }) =>
    void attempt(async () => {
      setStopped(await api.browserTeachStop(initial.id, discard));
      void refetch();
    });
  // After a stop, the polled state may still say "recording" for a moment.
  const isOutdated = stopped !== null && teachRecording(current);
  return { session: isOutdated ? stopped : current, busy, error, stop };
}
