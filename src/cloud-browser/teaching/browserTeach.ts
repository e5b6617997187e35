import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { BrowserTeach } from '@/api/endpoints/devices/cloudBrowser';
import { useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';

const POLL_MS = { named: 2000, current: 10_000 };
const UNDER_WAY: readonly unknown[] = ['recording', 'drafting'];

export const teachRecording = (teach: BrowserTeach | null | undefined): boolean =>
  teach?.status === 'recording';

const useBrowserTeach = (enabled = true, sessionId?: string | null) =>
  useQuery({
    queryKey: ['browser-teach', sessionId || 'current'],
    queryFn: () => api.browserTeachState(sessionId),
    enabled,
    refetchInterval: sessionId ? POLL_MS.named : POLL_MS.current,
    retry: false,
  });

export function useTeachSession(reported: BrowserTeach) {
  const { t } = useTranslation();
  const { data, refetch } = useBrowserTeach(UNDER_WAY.includes(reported.status), reported.id);
  const [stopped, setStopped] = useState<BrowserTeach | null>(null);
  const { busy, error, attempt } = useAttempt(() => t('bots.failed'));
  const asked = data?.teach && (data.teach.id ?? null) === (reported.id ?? null) ? data.teach : reported;
  const stop = (cancel: boolean) =>
    void attempt(async () => {
      setStopped(await api.browserTeachStop(reported.id, cancel));
      void refetch();
    });
  return { session: stopped && teachRecording(asked) ? stopped : asked, busy, error, stop };
}
