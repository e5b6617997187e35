import { api } from '@/api/api';
import { inBackground } from '@/api/request/calls';
import { session } from '@/api/session/session';

type SharedPart = { conversationId: string; messageId: string | null };

/**
 * Returns the token of the chat's link. If there is no link yet, creates one that only the owner can open.
 * Null if the sheet was closed meanwhile.
 */
export async function openChatShare(
  { conversationId, messageId }: SharedPart,
  ownerId: string,
  isWanted: () => boolean,
): Promise<string | null> {
  const scope = messageId ? 'message' : 'conversation';
  const existingShare = await api.getConversationShare(conversationId, messageId, scope, { ownerId });
  if (!isWanted()) return null;
  if (existingShare?.url) return existingShare.token;
  const { token } = await api.createConversationShare(conversationId, messageId, scope, 'private', {
    ownerId,
  });
  if (isWanted()) return token;
  if (session.getUserId() === ownerId)
    inBackground(api.revokeConversationShare(conversationId, token, false, { ownerId }));
  return null;
}
