import { path } from '@/api/request/callPaths';
import { get, patch } from '@/api/request/calls';
import { anything, id, list, record } from '@/lib/readers';

/** Below a bot's message in a shared chat, members can mark for the others that they have seen it. */
export const botInboxCalls = {
  botAcknowledgements: (conversationId: string) =>
    get(path`/bots/inbox/${conversationId}/acknowledgements`, record({}, { message_ids: list(id) })),
  acknowledgeBotMessage: (conversationId: string, messageId: string, acknowledged: boolean) =>
    patch(
      path`/bots/inbox/${conversationId}/acknowledgements`,
      { message_id: messageId, acknowledged },
      anything,
    ),
};
