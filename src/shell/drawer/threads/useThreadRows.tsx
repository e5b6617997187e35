import { useCallback, useMemo } from 'react';
import type { Project } from '@/api/endpoints/work/projects';
import { useUnsentMessages } from '@/cache/outbox/outboxStore';
import { useStreamingConversationIds } from '@/conversations/activity/useChatActivity';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import { useTranslation } from '@/i18n/translation';
import { oneLine } from '@/lib/oneLine';
import { projectOf } from '@/work/projects/projectOrder';
import { type DrawerPlace, placeOfThread } from '../drawerPlaces';
import { ThreadRow, type ThreadRowActions } from './ThreadRow';
import { isLive } from './threadRowFacts';
import type { ThreadSelection } from './useThreadSelection';

type ThreadRowsOptions = {
  userId: string;
  shownPlace: DrawerPlace | null;
  menuThread: string | null;
  projects: readonly Project[];
  checkboxOf: ThreadSelection['checkboxOf'];
  actions: ThreadRowActions;
};

export function useThreadRows(options: ThreadRowsOptions) {
  const { userId, shownPlace, menuThread, projects, checkboxOf, actions } = options;
  const { t } = useTranslation();
  const streaming = useStreamingConversationIds();
  const unsent = useUnsentMessages(userId);
  const projectNames = useMemo(
    () => new Map(projects.map(({ id, name }) => [id, name?.trim() || t('drawer.projects')])),
    [projects, t],
  );

  const unsentTextOf = useCallback(
    ({ kind, id }: ThreadItem) => {
      const message = kind === 'room' ? undefined : unsent.get(String(id));
      return message && oneLine(message.text);
    },
    [unsent],
  );

  const renderThread = useCallback(
    (thread: ThreadItem, { inFolder = false } = {}) => (
      <ThreadRow
        key={threadKey(thread)}
        thread={thread}
        userId={userId}
        active={placeOfThread(thread) === shownPlace}
        live={isLive(thread, streaming)}
        unsentText={unsentTextOf(thread)}
        menuOpen={threadKey(thread) === menuThread}
        inFolder={inFolder}
        projectName={inFolder ? undefined : projectNames.get(projectOf(thread) ?? '')}
        checkbox={checkboxOf(thread)}
        actions={actions}
      />
    ),
    [userId, shownPlace, menuThread, streaming, unsentTextOf, projectNames, checkboxOf, actions],
  );
  const isThreadLive = useCallback((thread: ThreadItem) => isLive(thread, streaming), [streaming]);
  return { renderThread, isThreadLive };
}

export type ThreadRows = ReturnType<typeof useThreadRows>;
