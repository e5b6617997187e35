const seedId = (number: number) => `c0000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/** Chats of Anna that show something special. */
export const SEEDED_CHATS = {
  main: seedId(1),
  /** 300 messages over two weeks. */
  long: seedId(2),
  /** 65 messages, some with steps. */
  steps: seedId(3),
  /** One row of every kind. */
  samples: seedId(4),
  /** Of Ben, who let Anna look. */
  guest: seedId(5),
  /** Of Anna, with Ben in it. */
  shared: seedId(6),
  routine: seedId(7),
  official: seedId(8),
  file: seedId(9),
  bot: seedId(10),
  botDm: seedId(11),
  botGroup: seedId(12),
  /** Of Ben, in which Anna writes too. */
  member: seedId(13),
  /** Of a routine that waits for Anna. */
  needyRoutine: seedId(14),
  /** Routines were made here, one of which is gone. */
  plans: seedId(15),
  /** Of a routine that waits on the screen of the cloud computer. */
  ticketsRoutine: seedId(16),
  /** Five messages that hold "heron", as does one thing of every other kind that a search finds. */
  birds: seedId(17),
  heronRoutine: seedId(18),
  /** Belongs to the calendar's page: no search shows it. */
  calendar: seedId(19),
  /** Replies that count what they did and cost, in ones and in several. */
  counts: seedId(20),
} as const;

export const ordinaryChatId = (index: number) => seedId(1000 + index);
