/*
 * Builds the whole chat state that the service starts with. `seededChats` makes an empty state and
 * a `chat` function bound to it, then hands that function to one writer after another. Each call
 * appends a conversation, so the list follows the order of the calls and not the age of the chats.
 * Ages are counted back from one moment, and each writer must leave its chat enough time for its
 * messages to stay in the past.
 */
import { ANNA } from '../../account/seededAccounts';
import { DAY, HOUR, MINUTE } from '../../core/time';
import { ASSISTANT_PROJECT, EXAMPLE_PROJECT, SEEDED_PROJECTS } from '../../projects/seedIds';
import type { ChatsState } from '../state';
import { writeBirdChats } from './birdChats';
import { writeBotChats } from './botChats';
import { chatWriter, type StartChat, stepId } from './chatWriter';
import { writeRoutineChats } from './routineChats';
import { writeSampleRows } from './sampleRows';
import { ordinaryChatId, SEEDED_CHATS } from './seedIds';
import { writeSharedChats } from './sharedChats';

/**
 * Twelve rounds through the twenty subjects.
 */
const ORDINARY_CHATS = 240;

// biome-ignore format: a list to look over
const SUBJECTS = [
  'Trip to Lisbon', 'Sourdough that rises', 'Letter to the landlord', 'Names for a boat', 'Running plan',
  'Why is the sky blue', 'Birthday speech for Cleo', 'Repairing a bicycle', 'Tax questions', 'Book club notes',
  'A garden in the shade', 'Learning chess', 'Winter coats compared', 'Presentation about bees', 'Words for rain',
  'Plants for the office', 'Explain compound interest', 'Recipe for ramen', 'Packing list', 'Old family photos',
];

function writeMainChat(chat: StartChat) {
  const main = chat(SEEDED_CHATS.main, '', 3 * HOUR, { kind: 'ai', projectId: ASSISTANT_PROJECT });
  main.asks('Remind me to water the plants.');
  main.replies('I will, tomorrow at nine.');
  // Moves the next message to about 59 minutes ago, apart from the first exchange.
  main.wait(2 * HOUR);
  // The empty root keeps this message from being tied to the question about the plants.
  const unread = main.replies('Your parcel arrives today between two and four.', {
    metadata: { turn_root_client_message_id: '' },
  });
  // Count and id belong together: one unread message, and it is this one.
  Object.assign(main.conversation, { unread: 1, firstUnread: unread.id });
}

/** Sixty messages before the last one. */
const HERON_TURN = 119;

function writeKitchenDiary(chat: StartChat) {
  const long = chat(SEEDED_CHATS.long, 'Diary of a kitchen', 14 * DAY);
  for (let index = 0; index < 150; index += 1) {
    // The pauses run from two hours down to 40 minutes, 80 minutes on average. With the time of
    // the messages 150 turns take about eight and a half days, so the diary ends well after its
    // start 14 days ago and still in the past.
    long.wait(2 * HOUR - (index % 5) * 20 * MINUTE);
    long.asks(`What goes with ${['leeks', 'plums', 'rye', 'fennel', 'trout'][index % 5]}? (${index + 1})`);
    // The special answer names number 120 itself, so its text has to change together with the
    // constant.
    const isTold = index === HERON_TURN;
    long.replies(
      isTold
        ? 'Number 120: butter and salt. Had the **grey heron** left you a fish?'
        : `Number ${index + 1}: butter, salt and a little patience.`,
    );
  }
}

function writeChatWithSteps(chat: StartChat) {
  const steps = chat(SEEDED_CHATS.steps, 'Weather station', 5 * HOUR);
  steps.replies('Ask me about the station.');
  // The opening reply and 32 turns make 65 messages. Every fourth turn has a step, eight in all;
  // the last of them, at index 28, has a long output of 5,100 characters.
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
}

function writeCountingChat(chat: StartChat) {
  const counts = chat(SEEDED_CHATS.counts, 'One and several', 100 * DAY);
  // Credits are given in thousandths: `cost(2.5)` stores 2500 with a unit of 1000.
  const cost = (credits: number) => ({
    additional_kwargs: {
      turn_cost: {
        credits: credits * 1000,
        unit: 1000,
        engine: 'palvu',
        breakdown: { model: { credits: credits * 1000, input_tokens: 900, output_tokens: 120 } },
      },
    },
  });
  // Seven steps: one command, two files read, one search and three pages, so counts of one and of
  // several appear in the same reply.
  const steps = [
    { name: 'run_command', input: { command: 'wc -l boats.csv' } },
    { name: 'read_file', input: { path: 'boats.csv' } },
    { name: 'read_file', input: { path: 'berths.csv' } },
    { name: 'search_files', input: { pattern: 'boat' } },
    ...[1, 2, 3].map((page) => ({
      name: 'web_extract',
      input: { url: `https://harbour.example.com/${page}` },
    })),
  ];
  counts.asks('How many boats are there?');
  counts.replies('Twelve, by all that I could find.', {
    ...cost(2.5),
    tool_results: steps.map((step) => ({
      ...step,
      id: stepId(),
      status: 'completed',
      text_offset: 0,
      output: 'Twelve boats',
    })),
  });
  counts.asks('Thank you.');
  // Exactly one credit, for the singular.
  counts.replies('You are welcome.', cost(1));
}

function writeSpecialChats(chat: StartChat) {
  // The support chat contains only a message from the other side and no question.
  const official = chat(SEEDED_CHATS.official, 'QEL AI Support', 4 * DAY, { official: true });
  official.replies('Welcome. Write here when something does not work.');

  const file = chat(SEEDED_CHATS.file, 'report.pdf', DAY, {
    context: { kind: 'file', resourceId: 'f0000000-0000-4000-8000-000000000001' },
  });
  file.asks('What does the second page say?');
  file.replies('That a second station is needed.');
}

function projectOfChat(index: number): string | null {
  // The nine newest go round three projects, so each gets three chats.
  if (index < 9) return SEEDED_PROJECTS[index % 3] ?? null;
  // Old, so that these chats are far down the list.
  return index >= 200 && index < 204 ? EXAMPLE_PROJECT : null;
}

function writeOrdinaryChats(chat: StartChat) {
  // Index 0 began six hours ago and index 239 sixty days ago, so a higher index means an older
  // chat.
  for (let index = 0; index < ORDINARY_CHATS; index += 1) {
    const subject = SUBJECTS[index % SUBJECTS.length] ?? '';
    // Index 20 starts the second round and becomes "Trip to Lisbon 2". Only the first round has no
    // number.
    const round = Math.floor(index / SUBJECTS.length);
    const ordinary = chat(
      ordinaryChatId(index),
      round ? `${subject} ${round + 1}` : subject,
      (index + 1) * 6 * HOUR,
      {
        pinned: index === 2,
        projectId: projectOfChat(index),
      },
    );
    ordinary.asks(`Help me with this: ${subject.toLowerCase()}.`);
    ordinary.replies('Gladly. Where shall we begin?');
  }
}

export function seededChats(): ChatsState {
  const chats: ChatsState = { conversations: [], storedMessages: 0 };
  // Read once, so that the distances between the chats are exact.
  const now = Date.now();
  // `given` comes last, so a writer can replace Anna as the owner.
  const chat: StartChat = (id, title, ago, given = {}) =>
    chatWriter(chats, { ownerId: ANNA, id, title, ...given }, now - ago);

  writeMainChat(chat);
  writeKitchenDiary(chat);
  writeChatWithSteps(chat);
  writeSampleRows(chat(SEEDED_CHATS.samples, 'One of everything', 2 * HOUR));
  writeSharedChats(chat);
  writeRoutineChats(chat);
  writeSpecialChats(chat);
  writeBotChats(chat);
  writeBirdChats(chat);
  writeCountingChat(chat);
  writeOrdinaryChats(chat);
  return chats;
}
