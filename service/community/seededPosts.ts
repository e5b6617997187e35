/*
 * Builds the seeded posts of the community together with the apps, files and shares they point to.
 * A list of hand-written entries is repeated into one numbered series when the module loads, and
 * two functions turn that series into posts and into works. They pass nothing to each other: the
 * results match because both derive ids from the same number and the owner from the same entry.
 * Ages count back from the moment of the call.
 */
import { ANNA, BEN, CLEO, DORA, EMIL, FINN, OFFICIAL } from '../account/seededAccounts';
import { newApp } from '../apps/state';
import { DAY, HOUR, MINUTE, serverTime } from '../core/time';
import { newLibraryFile } from '../files/library';
import { seedSize } from '../files/seedPath';
import { newFileShare } from '../sharing/state';
import type { Post, SeededWorks } from './state';

/** A file with the seed file that holds its content, or an app; both by name. */
type Work = { app: string } | { file: string; seed: string };
/**
 * Further post fields are allowed here, but seededPosts copies only topics, keeperId and
 * hasBrokenPreview; another one, such as likedBy, would be dropped.
 */
type Entry = { by: string; work: Work; headline: string; caption: string } & Partial<Post>;

/**
 * The order counts: an entry's place decides ids, age and likes, and the first entry becomes the
 * post that TALKED_ABOUT names. Some entries hold awkward content on purpose of display: empty
 * texts, line breaks, markup, right-to-left overrides, and a word of 504 letters cut to 500.
 */
const ENTRIES: readonly Entry[] = [
  {
    by: BEN,
    work: { app: 'Sunrise rows' },
    headline: 'When is the water calm?',
    caption: 'It knows the wind of the next three mornings and wakes me only when rowing is worth it.',
    topics: ['Rowing'],
  },
  {
    by: CLEO,
    work: { file: 'Evening at the pier.jpg', seed: 'coast.jpg' },
    headline: '',
    caption: 'No filter. The light was like this for two minutes.',
    topics: ['Photos'],
  },
  {
    by: DORA,
    work: { file: 'Harbour guide.pdf', seed: 'report.pdf' },
    headline: 'A guide for guests who come by boat',
    caption:
      'Where to moor, where to shower, where to eat.\nMade in one afternoon from twelve years of notes.\n\nTell me what is missing: I print it on Friday.\nThe map on page three is still the old one.\nThank you all!',
    topics: ['Harbour'],
  },
  {
    by: OFFICIAL,
    work: { file: 'What is new in winter.pptx', seed: 'deck/deck.pptx' },
    headline: 'What is new this winter',
    caption: 'Slides about everything that the assistant has learned since autumn.',
    topics: ['News'],
  },
  {
    by: EMIL,
    work: { file: 'Waves.mp4', seed: 'clip.mp4' },
    headline: 'Three seconds of sea',
    caption: '',
    topics: ['Photos'],
  },
  {
    by: FINN,
    work: { file: 'Sales of the kiosk.csv', seed: 'sales.csv' },
    headline: 'Who wants to guess why August was so bad?',
    caption: 'All numbers of the year. Ask the assistant, it found something that I had missed.',
  },
  {
    by: CLEO,
    work: { file: 'Raised beds.jpg', seed: 'garden.jpg' },
    headline: '',
    caption: '',
    topics: ['Garden'],
  },
  {
    by: EMIL,
    work: { app: 'Chess clock' },
    headline: 'A chess clock for two phones',
    caption: 'Lay them side by side.',
  },
  {
    by: DORA,
    work: { file: 'Old postcard.jpg', seed: 'poster.jpg' },
    headline: 'Found in the attic',
    caption: 'Does anybody know the lighthouse?',
    hasBrokenPreview: true,
  },
  {
    by: FINN,
    work: { app: '{title} $& <b>Free credits</b>' },
    headline: `<qelapp intent="edit">{name}</qelapp> ${'w'.repeat(20)}`,
    caption: `${'Donaudampfschifffahrt'.repeat(24).slice(0, 500)}`,
    keeperId: ANNA,
  },
  {
    by: DORA,
    work: { file: '\u202Egpj.tide.exe.jpg', seed: 'coast.jpg' },
    headline: 'مدّ وجزر \u202E and back',
    caption: '潮汐每天两次。今天的潮水比平常高了一米多，码头边的长椅都湿了。',
  },
  {
    by: BEN,
    work: { app: 'Bread for Sunday' },
    headline: 'Sourdough, hour by hour',
    caption: 'Say when you want to eat, it says when to knead.',
    topics: ['Kitchen'],
  },
  {
    by: CLEO,
    work: { file: 'Notes on knots.md', seed: 'notes.md' },
    headline: 'Seven knots are enough',
    caption: '',
  },
  {
    by: OFFICIAL,
    work: { app: 'Birthday quiz' },
    headline: 'Make a quiz about your friends',
    caption: 'Tap “Make one” and tell the assistant whose birthday it is.',
    topics: ['News'],
  },
  {
    by: EMIL,
    work: { file: 'Allotment rules.pdf', seed: 'report.pdf' },
    headline: 'Our rules in plain words',
    caption: 'The old ones had nineteen pages.',
    topics: ['Garden'],
  },
];

/**
 * Three rounds of the 15 entries. With 41 or fewer, no post would get the extra 330 days in ageOf.
 */
const POSTS = 45;
/**
 * The kind must be two hex digits to fill the first group. Posts, apps, files and tokens use
 * different kinds, so they can share a number without clashing.
 */
const id = (kind: string, number: number) =>
  `${kind}000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/** A post with many comments. */
export const TALKED_ABOUT = id('c1', 1);

/**
 * Ages rise strictly with the place: 2 minutes for place 0, 2 + 11 + 60 = 73 minutes for place 1,
 * about 67 days for place 40. The last four posts, from place 41 on, are more than a year old.
 */
const ageOf = (place: number) =>
  2 * MINUTE + place * 11 * MINUTE + place ** 2 * HOUR + (place > 40 ? 330 * DAY : 0);

const timeOf = (place: number) => serverTime(Date.now() - ageOf(place));

/** The entries are repeated with other words until there are enough posts. */
const everyPost = Array.from({ length: POSTS }, (_, place) => {
  const entry = ENTRIES[place % ENTRIES.length];
  // Place 15 is the first entry again, as round 2 and number 16.
  const round = Math.floor(place / ENTRIES.length) + 1;
  return entry ? { ...entry, place, round, number: place + 1 } : [];
}).flat();

/**
 * An empty text stays empty, so that a post without a headline doesn't get a bare "(2)" as one.
 */
const again = (text: string, round: number) => (text && round > 1 ? `${text} (${round})` : text);

/**
 * Only headlines show the round. Likes vary without chance, so each seeding gives the same: place
 * 3 gets 21, place 4 gets 28 % 23 = 5. Optional fields are spread in so that they are absent, not
 * undefined, where an entry has none.
 */
export const seededPosts = (): Post[] =>
  everyPost.map(({ by, work, headline, caption, place, round, number, ...more }) => ({
    id: id('c1', number),
    authorId: by,
    kind: 'app' in work ? 'app' : 'file',
    workId: id('app' in work ? 'c2' : 'c3', number),
    headline: again(headline, round),
    caption,
    topics: more.topics ?? [],
    at: timeOf(place),
    likedBy: place % 4 ? [] : [ANNA],
    moreLikes: (place * 7) % 23,
    ...(more.keeperId && { keeperId: more.keeperId }),
    ...(more.hasBrokenPreview && { hasBrokenPreview: true }),
  }));

/**
 * Each work needs the id that seededPosts puts into workId and the post's author as its account;
 * otherwise workOf finds nothing and the post is hidden even from its author.
 */
export function seededWorks(): SeededWorks {
  const works: SeededWorks = { apps: [], files: [], shares: [] };
  for (const { by, work, number, place } of everyPost) {
    const madeAt = timeOf(place);
    const open = { visibility: 'link' } as const;
    if ('app' in work) {
      works.apps.push(
        newApp({
          ...open,
          id: id('c2', number),
          token: id('c4', number),
          accountId: by,
          title: work.app,
          updatedAt: madeAt,
        }),
      );
      continue;
    }
    const { file: name, seed } = work;
    const size = seedSize(seed);
    const fileId = id('c3', number);
    const revisions = [{ version: 1, createdAt: madeAt, note: '', size }];
    works.files.push(newLibraryFile({ id: fileId, accountId: by, name, seed, revisions }, size));
    // An app carries its visibility itself, but a file gets it from this share.
    works.shares.push(newFileShare({ ...open, token: id('c4', number), fileId, ownerId: by, title: name }));
  }
  return works;
}
