/*
 * Describes a stored job and seeds the list with one failed app build, dated an hour before the
 * moment of the call.
 */
import { ANNA } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import type { Fields } from '../core/http';
import { HOUR } from '../core/time';

export type BuildKind = 'file' | 'app';

export type Build = {
  id: string;
  accountId: string;
  conversationId: string;
  kind: BuildKind;
  title: string;
  /**
   * Set from the start only when an existing app is changed.
   */
  appId?: string;
  startedAt: number;
  /**
   * Set by deliver; a running or cancelled job has none.
   */
  endedAt?: number;
  dismissed?: boolean;
  fails: boolean;
  status: 'running' | 'done' | 'failed' | 'cancelled';
  result: Fields;
};

type BuildsState = { builds: Build[] };

export const seedBuilds = (): BuildsState => ({
  builds: [
    {
      id: 'b1000000-0000-4000-8000-000000000001',
      accountId: ANNA,
      conversationId: SEEDED_CHATS.steps,
      kind: 'app',
      title: 'Map of all lighthouses',
      startedAt: Date.now() - HOUR,
      endedAt: Date.now() - HOUR,
      fails: true,
      status: 'failed',
      result: {},
    },
  ],
});
