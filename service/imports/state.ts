import type { ExportedChat } from './readExport';

export type HistoryImport = {
  id: string;
  accountId: string;
  filename: string;
  uploadedAt: number;
  /** When the file has been read. */
  readyAt: number;
  /** When the user gave the go-ahead. */
  begunAt: number | null;
  messageCount: number;
  conversationCount: number;
  imported: number;
  skipped: number;
  /** Those that are still to be imported. */
  chats: ExportedChat[];
};

export type ImportsState = {
  imports: HistoryImport[];
  /** Chats that came in earlier: the same export may be brought twice. */
  known: { accountId: string; chatId: string }[];
};

export const seedImports = (): ImportsState => ({ imports: [], known: [] });
