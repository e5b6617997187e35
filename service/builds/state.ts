import type { Fields } from '../core/http';

export type BuildKind = 'file' | 'app';

/** A file or an app that the assistant makes beside the chat. */
export type Build = {
  id: string;
  accountId: string;
  conversationId: string;
  kind: BuildKind;
  title: string;
  startedAt: number;
  /** It comes to nothing. */
  fails: boolean;
  status: 'running' | 'done' | 'failed' | 'cancelled';
  /** What a card needs to know of what was made. */
  result: Fields;
};

export type BuildsState = { builds: Build[] };

export const seedBuilds = (): BuildsState => ({ builds: [] });
