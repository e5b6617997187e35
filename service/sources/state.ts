/*
 * Holds the fixed citations that the source routes read. Each one is a list of sources under an
 * artifact id, and the ids are exported so that other code can refer to them. The map is built
 * once, when the module loads, and is typed as read-only.
 */
import { seedRooms } from '../rooms/state';

export type Source = {
  /**
   * The only required field; the seeded sources leave out various others, so readers must cope
   * without them.
   */
  url: string;
  name?: string;
  title?: string;
  snippet?: string;
  /**
   * An ISO date, with or without a time: the seeds have both forms.
   */
  date?: string;
  author?: string;
  stats?: string;
  image?: string;
  /** The page's text beyond the snippet. Without it no passage can be quoted. */
  page?: readonly string[];
};

/**
 * Pads the number to the twelve digits of a UUID's last group, so 1 becomes `000000000001`.
 */
const artifactId = (number: number) => `e1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export const SEEDED_SOURCES = {
  reefs: artifactId(1),
  reefsAgain: artifactId(2),
  several: artifactId(3),
  earlier: artifactId(4),
  /** This one doesn't exist. */
  gone: artifactId(9),
} as const;

/**
 * The `earlier` citation links to the first message of the first seeded room. Its ids come from
 * this call of `seedRooms`, and the fallbacks cover a room or message that isn't there.
 */
const [room] = seedRooms().rooms;
const [message] = room?.messages ?? [];

export const sources: ReadonlyMap<string, readonly Source[]> = new Map([
  [
    SEEDED_SOURCES.reefs,
    [
      {
        url: 'https://www.harbourtimes.example/science/reefs-recover',
        name: 'harbourtimes.example',
        title: 'Reefs recover faster than expected, survey finds',
        snippet:
          'Divers counted 1,250 new colonies along the southern reef, three times as many as a year before.',
        date: '2026-03-05T09:30:00Z',
        author: 'Ines Duarte',
        image: 'https://pictures.example.com/coast.jpg',
        page: [
          'The team returned in early March, when the water was clear.',
          'Divers counted 1,250 new colonies along the southern reef, three times as many as a year before.',
          'Most of them stand where fishing ended in 2021.',
          'A second survey is planned for autumn.',
        ],
      },
      {
        url: 'https://www.harbourtimes.example/science/what-corals-need',
        title: 'What corals need to come back',
        snippet: 'Cool currents, clean water and quiet: three conditions decide whether young corals settle.',
        date: '2025-11-18',
      },
    ],
  ],
  [
    SEEDED_SOURCES.reefsAgain,
    [
      {
        url: 'https://harbourtimes.example/science/reefs-recover/#numbers',
        title: 'Reefs recover faster than expected, survey finds',
      },
      {
        url: 'https://harbourtimes.example/opinion/leave-the-sea-alone',
        title: 'Leave the sea alone for a while',
        snippet: 'Where boats stay away for five years, fish return first, and corals follow.',
      },
    ],
  ],
  [
    SEEDED_SOURCES.several,
    [
      {
        url: 'https://ocean.university.example/papers/1187',
        name: 'Ocean Institute',
        title: 'Growth of young corals under changing temperatures',
        snippet: 'Young colonies grew by 14 % a year at 26 degrees, and hardly at all above 29 degrees.',
        stats: '48 citations · 2,300 reads',
        page: [
          'We followed 400 colonies for six years.',
          'Young colonies grew by 14 % a year at 26 degrees, and hardly at all above 29 degrees.',
          'The difference was smaller in deep water.',
        ],
      },
      { url: 'https://noicon.example/reefs', title: 'Reef watch: maps of the last ten years' },
    ],
  ],
  [
    SEEDED_SOURCES.earlier,
    [
      {
        url: `/messages/r/${room?.id}?msg=${encodeURIComponent(message?.id ?? '')}`,
        title: 'An earlier message',
        snippet: message?.content ?? '',
      },
    ],
  ],
]);
