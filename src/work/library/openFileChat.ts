import { api } from '@/api/api';
import { pushPage } from '@/navigation/openRoutes';

/** Opens the chat that the file comes from, at its message. Returns false if the chat is gone. */
export async function openFileChat(fileId: string): Promise<boolean> {
  const { conversation_id, message_id } = await api.locateLibraryFile(fileId);
  if (!conversation_id) return false;
  const params = { id: conversation_id, ...(message_id && { focusMsg: message_id }) };
  pushPage({ pathname: '/search-chat/[id]', params });
  return true;
}
