/*
 * Watches the signed-in user's builds for as long as it is mounted and renders nothing. When
 * builds end, it shows a toast for the successful ones and refreshes the lists that depend on
 * them.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/api/api';
import { useAuth } from '@/auth/AuthProvider';
import { getLanguage } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { buildEndText } from './buildEndText';
import { watchBuilds } from './watchBuilds';

/** Tells the user when a mini app that the assistant builds is ready, unless its chat is on screen. */
export function BuildTracker({
  isChatOnScreen,
}: {
  isChatOnScreen: (conversationId: string | null | undefined) => boolean;
}) {
  const ownerId = useAuth().user?.id;
  const toast = useToast();
  const client = useQueryClient();

  useEffect(() => {
    if (!ownerId) return;
    // The returned function is the effect's cleanup. A new isChatOnScreen function restarts the
    // watch, so callers should keep its identity stable.
    return watchBuilds({
      ownerId,
      readBuilds: api.activeBuilds,
      onEnded(jobs) {
        for (const job of jobs) {
          const news = buildEndText(job, getLanguage());
          if (news && !isChatOnScreen(job.conversationId)) toast.success(news);
        }
        // Runs for failed builds too, and once per batch rather than per job.
        for (const kind of ['my-apps', 'app-gen-jobs', 'workspace-files-flat'] as const) {
          void client.invalidateQueries({ queryKey: [kind] });
        }
      },
    });
  }, [ownerId, toast, client, isChatOnScreen]);

  return null;
}
