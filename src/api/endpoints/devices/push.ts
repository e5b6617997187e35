import { post } from '@/api/request/calls';
import type { RequestOptions } from '@/api/request/request';
import { anything } from '@/lib/readers';

const REPORT_MS = 8000;

/** A token of the caller's own: it may belong to the account that has just been left. */
const bearer = (accessToken: string): RequestOptions => ({
  anonymous: true,
  headers: { Authorization: `Bearer ${accessToken}` },
});

/** The chat on this device's screen: no notification tells of it. */
export type ChatView = {
  conversation_id: string;
  view_id: string;
  /** Grows with each report of the view. */
  revision: number;
  active: boolean;
  read_turn_id?: string;
  read_message_id?: string;
};

export const pushCalls = {
  registerPushToken: (token: string, platform: string, accessToken?: string | null) =>
    post('/push/register', { token, platform }, anything, accessToken ? bearer(accessToken) : {}),
  unregisterPushToken: (token: string, accessToken?: string | null) =>
    post('/push/unregister', { token }, anything, {
      ...(accessToken && bearer(accessToken)),
      timeoutMs: REPORT_MS,
    }),
  reportChatView: (body: ChatView, accessToken: string) =>
    post('/push/chat-view', body, anything, { ...bearer(accessToken), timeoutMs: REPORT_MS }),
};
