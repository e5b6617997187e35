import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { setDetached } from './scrollPosition';

export function toggleInPlace(chat: OpenChat, line: View | null, apply: (token: number) => void) {
  const toggle = (token: number) => {
    setDetached(chat, true);
    apply(token);
  };
  void chat.disclosureAnchor?.begin(line, stillShown(chat), toggle);
}
