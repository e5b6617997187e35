import type { ExportedChat } from './readExport';

export type HistoryImport = {
  id: string;
  accountId: string;
  filename: string;
  uploadedAt: number;
  /** When the file has been read. */
  readyAt: number;
  /** When the user confirmed the import. */
  begunAt: number | null;
  messageCount: number;
  conversationCount: number;
  imported: number;
  skipped: number;
  /** Chats still to be imported. */
  chats: ExportedChat[];
};

type ImportsState = {
  imports: HistoryImport[];
  /** Chats imported earlier: importing the same export again skips them. */
  known: { accountId: string; chatId: string }[];
};

export const seedImports = (): ImportsState => ({ imports: [], known: [] });
