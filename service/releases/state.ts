import type { Fields } from '../core/http';

export type ReleaseState = {
  /** What the app is told of newer versions; at first nothing. */
  release: Fields;
  /** Queries in which apps told how they got into a new version. */
  reports: string[];
  /** Whether there is something new to tell, since when, and which accounts know of it. */
  news: { on: boolean; since: number; seenBy: string[] };
};

export const seedReleases = (): ReleaseState => ({
  release: {},
  reports: [],
  news: { on: true, since: Date.now(), seenBy: [] },
});
