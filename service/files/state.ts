import { ANNA, BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, HOUR, serverTime } from '../core/time';
import { seedSize } from './seedPath';

type Revision = {
  version: number;
  createdAt: string;
  note: string;
  size: number;
  jobId?: string;
};

export type LibraryFile = {
  id: string;
  accountId: string;
  name: string;
  /** Starts and ends with "/". */
  folder: string;
  mime: string;
  sourceConversationId: string | null;
  /** Other chats of the owner in which a job's card shows the file. */
  shownIn?: { conversationId: string; jobId: string }[];
  /** Uploaded by the user; otherwise made by the assistant. */
  uploaded?: boolean;
  /** The title of the source chat, kept if the chat is deleted. */
  sourceTitle?: string;
  /** Path of the same file on the cloud computer. */
  workspacePath?: string;
  /** The seed file with its first content. */
  seed?: string;
  /** Path of the same file in the chat, if a message brought it. */
  sentFrom?: string;
  /** Oldest first; the last one is current. */
  revisions: Revision[];
};

/** Files of chats that were cleaned up: requests get 410. */
type ExpiredFile = { conversationId: string; path: string };

export type FilesState = { library: LibraryFile[]; expired: ExpiredFile[] };

export const seededFileId = (number: number) => `f0000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

const seeded = (
  number: number,
  name: string,
  mime: string,
  from?: string,
  later: Revision[] = [],
): LibraryFile => ({
  id: seededFileId(number),
  accountId: ANNA,
  name,
  folder: '/',
  mime,
  sourceConversationId: from ?? null,
  revisions: [
    { version: 1, createdAt: serverTime(Date.now() - number * DAY), note: '', size: seedSize(name) },
    ...later,
  ],
});

const noteVersion = (version: number, note: string, ago: number): Revision => ({
  version,
  createdAt: serverTime(Date.now() - ago),
  note,
  size: seedSize('notes.md', version),
});

/** Files that Ben shares by link, each with the content of a seed file. */
const OF_BEN = [
  [60, 'Harbour report.pdf', 'application/pdf', 'report.pdf'],
  [61, 'Sales of the year.csv', 'text/csv', 'sales.csv'],
  [62, 'garden.jpg', 'image/jpeg', 'garden.jpg'],
  [63, `${'港口潮汐观测年度报告'.repeat(10)}.pdf`, 'application/pdf', 'report.pdf'],
  [64, 'logo.ai', 'application/postscript', 'notes.md'],
] as const;

export const seedFiles = (): FilesState => ({
  library: [
    {
      ...seeded(1, 'report.pdf', 'application/pdf', SEEDED_CHATS.samples),
      workspacePath: 'documents/report.pdf',
    },
    { ...seeded(2, 'sales.csv', 'text/csv', SEEDED_CHATS.steps), uploaded: true },
    seeded(3, 'notes.md', 'text/markdown', SEEDED_CHATS.steps, [
      noteVersion(2, 'Wind of Wednesday added', DAY),
      noteVersion(3, 'Written anew for guests', HOUR),
    ]),
    seeded(4, 'coast.jpg', 'image/jpeg', SEEDED_CHATS.samples),
    seeded(5, 'clip.mp4', 'video/mp4', SEEDED_CHATS.steps),
    seeded(6, 'voice.mp3', 'audio/mpeg', SEEDED_CHATS.steps),
    seeded(
      40,
      'garden.jpg',
      'image/jpeg',
      SEEDED_CHATS.steps,
      Array.from({ length: 14 }, (_, place) => ({
        version: place + 2,
        createdAt: serverTime(Date.now() - (39 - place / 2) * DAY),
        note: `Light of week ${place + 2}`,
        size: seedSize('garden.jpg'),
      })),
    ),
    { ...seeded(45, 'notes.md', 'text/markdown'), name: 'Heron sightings.md', seed: 'notes.md' },
    { ...seeded(50, 'poster.jpg', 'image/jpeg'), accountId: BEN },
    ...OF_BEN.map(([number, name, mime, seed]) => ({
      ...seeded(number, seed, mime),
      name,
      seed,
      accountId: BEN,
    })),
  ],
  expired: [{ conversationId: SEEDED_CHATS.samples, path: 'uploads/expired.jpg' }],
});
