/** A file that the assistant writes beside the chat. */
export type Build = {
  id: string;
  accountId: string;
  conversationId: string;
  title: string;
  endsAt: number;
  status: 'running' | 'done' | 'cancelled';
  fileId: string | null;
  path: string | null;
};

export type BuildsState = { builds: Build[] };

export const seedBuilds = (): BuildsState => ({ builds: [] });
