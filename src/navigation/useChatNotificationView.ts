/*
 * While a chat's page has focus, this reports to the server whether the user is looking at the
 * chat and what has been read. Each focus opens a view with an id of its own. A changed
 * connection, app phase or read position and a regular heartbeat all lead to the same report
 * function, which drops repeats and also keeps the local record of visible conversations up to
 * date. Leaving the page ends the subscriptions first and then closes the view with a last report.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useRef } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { getChatActivitySnapshot, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { noteThreadRead } from '@/conversations/threads/threadsQuery';
import { isRecord } from '@/lib/isRecord';
import { appState } from '@/platform/system/appState';
import { setNotificationView } from './visibleConversations';

const HEARTBEAT_MS = 10_000;

type ChatReading = {
  userId?: string | null;
  conversationId?: string | null;
  /** Whether the user sees the end of the chat. Otherwise only `seenMessageId` counts as read. */
  enabled: boolean;
  readTurnId?: string;
  readMessageId?: string;
  /** The message to which the user jumped, for instance from a search. */
  seenMessageId?: string;
};

type Report = (why?: { leaving?: boolean; heartbeat?: boolean }) => void;

/**
 * Holds the state of one view. `reading` is a function, so a report sees the values of the latest
 * render, not those from the time of opening.
 */
function openView(userId: string, conversationId: string, reading: () => ChatReading) {
  const viewId = `mobile-${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;
  let revision = 0;
  let lastSignature = '';
  let accessToken = session.getAccessToken();
  let closed = false;

  const report: Report = ({ leaving = false, heartbeat = false } = {}) => {
    if (closed) return;
    const { enabled, readTurnId = '', readMessageId = '', seenMessageId = '' } = reading();
    const sameUser = session.getUserId() === userId;
    const visible = !leaving && sameUser && appState.current() === 'active';
    const isRead = visible && enabled;
    const active = isRead && getChatActivitySnapshot().connection === 'connected';
    setNotificationView(viewId, userId, conversationId, active);

    const turn = isRead ? readTurnId : '';
    const message = isRead ? readMessageId : visible ? seenMessageId : '';
    // With `enabled` false and `seenMessageId` "m7", this gives "false::m7". Even an empty reading
    // gives "false::", which differs from the initial '', so the first report isn't taken for a
    // repeat.
    const signature = [active, turn, message].join(':');
    // A heartbeat repeats an unchanged report only while the view is active.
    if (signature === lastSignature && !(heartbeat && active)) return;
    lastSignature = signature;
    revision += 1;
    // After a change of account the older token stays, so the closing report still goes out for
    // the user who opened the view.
    if (sameUser) accessToken = session.getAccessToken() ?? accessToken;
    if (!accessToken) return;

    const reportRevision = revision;
    const body = {
      conversation_id: conversationId,
      view_id: viewId,
      revision,
      active,
      ...(turn && { read_turn_id: turn }),
      ...(message && { read_message_id: message }),
    };
    api
      .reportChatView(body, accessToken)
      .then(
        (answer) => isRecord(answer) && answer.success === true,
        () => false,
      )
      .then((recorded) => {
        // Clearing the signature lets the next trigger send the same state again. An older report
        // that fails late must not do this, as a newer one has set the signature since.
        if (!recorded && reportRevision === revision) lastSignature = '';
        if (recorded && active && session.getUserId() === userId) noteThreadRead(queryClient, conversationId);
      });
  };
  return {
    report,
    close() {
      // This has to come before `closed` is set, because a closed view reports nothing.
      report({ leaving: true });
      closed = true;
    },
  };
}

/** Tells the server which chat is open here, so that the server sends no notifications for that chat. */
export function useChatNotificationView(reading: ChatReading) {
  const latest = useRef(reading);
  latest.current = reading;
  const report = useRef<Report | null>(null);
  const { userId, conversationId, enabled, readTurnId, readMessageId, seenMessageId } = reading;

  useFocusEffect(
    useCallback(() => {
      if (!userId || !conversationId || conversationId === 'new') return;
      const view = openView(userId, conversationId, () => latest.current);
      report.current = view.report;
      view.report();

      let { connection } = getChatActivitySnapshot();
      const unsubscribeActivity = subscribeChatActivity(() => {
        const now = getChatActivitySnapshot().connection;
        // Other chat activity also calls this listener, but only a changed connection affects the
        // report.
        if (now === connection) return;
        connection = now;
        view.report();
      });
      const unsubscribeAppState = appState.subscribe((phase) => view.report({ leaving: phase !== 'active' }));
      const heartbeat = setInterval(() => view.report({ heartbeat: true }), HEARTBEAT_MS);
      return () => {
        unsubscribeActivity();
        unsubscribeAppState();
        clearInterval(heartbeat);
        report.current = null;
        view.close();
      };
    }, [userId, conversationId]),
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these changes is worth a report
  useEffect(() => report.current?.(), [enabled, readTurnId, readMessageId, seenMessageId]);
}
