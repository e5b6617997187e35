const seedId = (number: number) => `c0000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export const SEEDED_CHATS = {
  main: seedId(1),
  /** 300 messages. */
  long: seedId(2),
  /** 65 messages, some with steps. */
  steps: seedId(3),
  samples: seedId(4),
  /** Owned by Ben; Anna can read it. */
  guest: seedId(5),
  /** Owned by Anna; Ben is a member. */
  shared: seedId(6),
  routine: seedId(7),
  official: seedId(8),
  file: seedId(9),
  bot: seedId(10),
  botDm: seedId(11),
  botGroup: seedId(12),
  /** Owned by Ben; Anna can write. */
  member: seedId(13),
  /** A routine that waits for an answer. */
  needyRoutine: seedId(14),
  /** Routines were created here, one of which is deleted. */
  plans: seedId(15),
  /** A routine that waits for the user at the cloud browser. */
  ticketsRoutine: seedId(16),
  /** Five messages contain "heron". So does one item of each other kind that can be searched. */
  birds: seedId(17),
  heronRoutine: seedId(18),
  /** The calendar page's own chat: searches leave it out. */
  calendar: seedId(19),
  /** Replies with costs and counts in singular and plural. */
  counts: seedId(20),
} as const;

export const ordinaryChatId = (index: number) => seedId(1000 + index);
