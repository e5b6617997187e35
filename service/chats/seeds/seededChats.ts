import { ANNA, BEN } from '../../account/seededAccounts';
import { DAY, HOUR, MINUTE, serverTime } from '../../core/time';
import { SEEDED_PROJECTS } from '../../projects/seedIds';
import type { Bot, ChatsState, Conversation } from '../state';
import { chatWriter, stepId } from './chatWriter';
import { writeSampleRows } from './sampleRows';
import { ordinaryChatId, SEEDED_CHATS } from './seedIds';

const ORDINARY_CHATS = 240;

// biome-ignore format: a list to look over
const SUBJECTS = [
  'Trip to Lisbon', 'Sourdough that rises', 'Letter to the landlord', 'Names for a boat', 'Running plan',
  'Why is the sky blue', 'Birthday speech for Cleo', 'Repairing a bicycle', 'Tax questions', 'Book club notes',
  'A garden in the shade', 'Learning chess', 'Winter coats compared', 'Presentation about bees', 'Words for rain',
  'Plants for the office', 'Explain compound interest', 'Recipe for ramen', 'Packing list', 'Old family photos',
];

const helper: Bot = {
  id: 'b0000000-0000-4000-8000-000000000001',
  name: 'Ledger',
  color: 'moss',
  shape: 'drop',
};
const scout: Bot = {
  id: 'b0000000-0000-4000-8000-000000000002',
  name: 'Scout',
  color: 'clay',
  shape: 'cloud',
};

export function seededChats(): ChatsState {
  const chats: ChatsState = { conversations: [], storedMessages: 0 };
  const now = Date.now();
  const chat = (id: string, title: string, ago: number, given: Partial<Conversation> = {}) =>
    chatWriter(chats, { ownerId: ANNA, id, title, ...given }, now - ago);

  const main = chat(SEEDED_CHATS.main, '', 3 * HOUR, { kind: 'ai' });
  main.asks('Remind me to water the plants.');
  main.replies('I will, tomorrow at nine.');
  main.wait(2 * HOUR);
  const unread = main.replies('Your parcel arrives today between two and four.');
  Object.assign(main.conversation, { unread: 1, firstUnread: unread.id });

  const long = chat(SEEDED_CHATS.long, 'Diary of a kitchen', 14 * DAY);
  for (let index = 0; index < 150; index += 1) {
    long.wait(2 * HOUR - (index % 5) * 20 * MINUTE);
    long.asks(`What goes with ${['leeks', 'plums', 'rye', 'fennel', 'trout'][index % 5]}? (${index + 1})`);
    long.replies(`Number ${index + 1}: butter, salt and a little patience.`);
  }

  const steps = chat(SEEDED_CHATS.steps, 'Weather station', 5 * HOUR);
  steps.replies('Ask me about the station.');
  for (let index = 0; index < 32; index += 1) {
    steps.asks(`Reading ${index + 1}?`);
    steps.replies(
      `Reading ${index + 1} is fine.`,
      index % 4 === 0
        ? {
            tool_results: [
              {
                id: stepId(),
                name: 'web_search',
                status: 'completed',
                text_offset: 0,
                input: { query: `station reading ${index + 1}` },
                output: { results: index === 28 ? 'a row of numbers '.repeat(300) : 'one page' },
              },
            ],
          }
        : {},
    );
  }

  writeSampleRows(chat(SEEDED_CHATS.samples, 'One of everything', 2 * HOUR));

  const guest = chat(SEEDED_CHATS.guest, 'Route through the Alps', 7 * HOUR, {
    ownerId: BEN,
    members: [
      {
        accountId: ANNA,
        role: 'viewer',
        history: 'all',
        joinedAt: serverTime(now - 7 * HOUR),
        pinned: false,
        unread: 1,
      },
    ],
  });
  guest.asks('Four days on foot, please.');
  guest.replies('Day one: up. Day two and three: along the ridge. Day four: down.');

  const member = chat(SEEDED_CHATS.member, 'Garden in June', 30 * HOUR, {
    ownerId: BEN,
    members: [
      {
        accountId: ANNA,
        role: 'member',
        history: 'all',
        joinedAt: serverTime(now - 30 * HOUR),
        pinned: false,
        unread: 0,
      },
    ],
  });
  member.asks('What can go in now?');
  member.replies('Beans, and everything that fears frost.');
  member.asks('I have some seedlings left.', {
    metadata: { sender: { kind: 'user', user_id: ANNA, name: 'Anna', avatar: null } },
  });
  member.replies('Then plant them in the evening.');

  const shared = chat(SEEDED_CHATS.shared, 'Dinner on Friday', 9 * HOUR, {
    members: [
      {
        accountId: BEN,
        role: 'member',
        history: 'all',
        joinedAt: serverTime(now - 9 * HOUR),
        pinned: false,
        unread: 0,
      },
    ],
  });
  shared.asks('A dinner for six, one of them vegan.');
  shared.replies('Start with a soup of roasted peppers.');
  shared.asks('I can bring the bread.', {
    metadata: { sender: { kind: 'user', user_id: BEN, name: 'Ben', avatar: null } },
  });
  shared.replies('Then nothing is missing.');

  const routine = chat(SEEDED_CHATS.routine, 'News at eight', 20 * HOUR, {
    routine: { task_id: 'd0000000-0000-4000-8000-000000000001', title: 'News at eight' },
  });
  routine.replies('Three things happened while you slept.', {
    metadata: { scheduled_task: { task_id: 'd0000000-0000-4000-8000-000000000001', title: 'News at eight' } },
  });

  const official = chat(SEEDED_CHATS.official, 'QEL AI Support', 4 * DAY, { official: true });
  official.replies('Welcome. Write here when something does not work.');

  const file = chat(SEEDED_CHATS.file, 'report.pdf', DAY, {
    context: { kind: 'file', resourceId: 'f0000000-0000-4000-8000-000000000001' },
  });
  file.asks('What does the second page say?');
  file.replies('That a second station is needed.');

  const bot = chat(SEEDED_CHATS.bot, 'Ledger', 11 * HOUR, { kind: 'bot', bot: helper });
  const sender = {
    kind: 'bot',
    bot_id: helper.id,
    name: helper.name,
    color: helper.color,
    shape: helper.shape,
  };
  bot.replies('Two bills are due on Monday.', { metadata: { sender } });
  chat(SEEDED_CHATS.botDm, 'Scout', 30 * HOUR, { kind: 'bot_dm', bot: scout }).replies(
    'I found three flats.',
  );
  chat(SEEDED_CHATS.botGroup, 'House hunt', 31 * HOUR, { kind: 'bot_group', bots: [helper, scout] }).asks(
    'Which flat can I afford?',
  );

  for (let index = 0; index < ORDINARY_CHATS; index += 1) {
    const subject = SUBJECTS[index % SUBJECTS.length] ?? '';
    const round = Math.floor(index / SUBJECTS.length);
    const ordinary = chat(
      ordinaryChatId(index),
      round ? `${subject} ${round + 1}` : subject,
      (index + 1) * 6 * HOUR,
      {
        pinned: index === 2,
        projectId: index < 9 ? (SEEDED_PROJECTS[index % 3] ?? null) : null,
      },
    );
    ordinary.asks(`Help me with this: ${subject.toLowerCase()}.`);
    ordinary.replies('Gladly. Where shall we begin?');
  }
  return chats;
}
