import type { Person } from '@/api/records/people';
import { type InChat, usePersonInChat } from './usePersonInChat';
import { WriterLine } from './WriterLine';

/** The same in an open chat, apart from all who are called alike. */
export const SenderLine = ({ sender, ...chat }: InChat & { sender: Person }) => (
  <WriterLine person={usePersonInChat(sender, chat)} />
);
