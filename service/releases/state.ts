import type { Fields } from '../core/http';

type ReleaseState = {
  /** The newest version offered to apps; empty at first. */
  release: Fields;
  /** Reports of apps that have switched to a new version. */
  reports: string[];
  news: { on: boolean; since: number; seenBy: string[] };
};

export const seedReleases = (): ReleaseState => ({
  release: {},
  reports: [],
  news: { on: true, since: Date.now(), seenBy: [] },
});
