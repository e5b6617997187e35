import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { setDetached } from './scrollPosition';

/**
 * Opens or closes a block without moving its header. `apply` changes the block, which passes the token to
 * `disclosureAnchor.layout` once it is laid out.
 */
export function toggleInPlace(chat: OpenChat, header: View | null, apply: (token: number) => void) {
  const toggle = (token: number) => {
    setDetached(chat, true);
    apply(token);
  };
  void chat.disclosureAnchor?.begin(header, stillShown(chat), toggle);
}
