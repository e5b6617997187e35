import { ANNA } from '../account/seededAccounts';
import { DAY, serverTime } from '../core/time';
import { SEEDED_PROJECTS } from '../projects/seedIds';

export type MemoryEntry = {
  id: string;
  title: string;
  /** One item per line. */
  text: string;
  createdAt: string;
  updatedAt: string;
  sensitive?: true;
};

export type Memory = {
  accountId: string;
  /** Null: the account's own memory. */
  projectId: string | null;
  you: MemoryEntry[];
  topics: MemoryEntry[];
};

/** The account's settings, which also hold for its projects' memories. */
export type MemoryChoices = {
  accountId: string;
  enabled: boolean;
  sensitive: boolean;
  instructions: string;
};

export type MemoryState = { memories: Memory[]; choices: MemoryChoices[] };

const entry = (id: string, title: string, lines: readonly string[], daysAgo: number): MemoryEntry => {
  const at = serverTime(Date.now() - daysAgo * DAY);
  return { id, title, text: lines.join('\n'), createdAt: at, updatedAt: at };
};

export const seedMemory = (): MemoryState => ({
  memories: [
    {
      accountId: ANNA,
      projectId: null,
      you: [
        entry('profile', '', ['- Harbour engineer in Lisbon', '- Two children, a boat and a dog'], 3),
        entry('preferences', '', ['- Short answers, the conclusion first', '- Metric units'], 20),
      ],
      topics: [
        entry('topic-running', 'Running', ['3.5 km run every morning', '-5°C is too cold for it'], 1),
        entry('topic-boat', 'The boat', ['1. Needs a new sail before May', '2. Berth 12', '', '3. Leaks'], 6),
        entry('topic-untitled', '', ['- Learns to play the cello', '- Lessons on Tuesdays'], 12),
        entry('topic-marks', 'Reading list', ['-', '*', '2.'], 15),
        { ...entry('topic-health', 'Health', ['Allergic to penicillin'], 30), sensitive: true },
        entry('topic-thesis', 'Thesis', ['About tidal gates', 'Due in two years'], 420),
      ],
    },
    {
      accountId: ANNA,
      projectId: SEEDED_PROJECTS[3] ?? '',
      you: [],
      topics: [entry('topic-sources', 'Sources', ['Prefers papers since 2015'], 4)],
    },
  ],
  choices: [{ accountId: ANNA, enabled: true, sensitive: true, instructions: '' }],
});
