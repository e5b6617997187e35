import { post } from '@/api/request/calls';
import type { RequestOptions } from '@/api/request/request';
import { anything } from '@/lib/readers';

const REPORT_TIMEOUT_MS = 8000;

/** For requests about an account that has just signed out, because its token is no longer in the session. */
const bearer = (accessToken: string): RequestOptions => ({
  anonymous: true,
  headers: { Authorization: `Bearer ${accessToken}` },
});

/** The chat that is open on this device: the server sends no notifications about it. */
type ChatView = {
  conversation_id: string;
  view_id: string;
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
      timeoutMs: REPORT_TIMEOUT_MS,
    }),
  reportChatView: (body: ChatView, accessToken: string) =>
    post('/push/chat-view', body, anything, { ...bearer(accessToken), timeoutMs: REPORT_TIMEOUT_MS }),
};
