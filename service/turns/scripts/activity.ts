/*
 * Plays replies that show tool steps, thoughts, a plan and open questions. A script gets a scene
 * and works through it in order: `say` writes text, `step` opens a tool call and returns its
 * handle, and `end` on that handle closes it with a result. The pauses between opening and ending
 * are what makes a step visible as running. The results are fixed here and nothing is really
 * looked up; only `bots` reaches into the service, where it adds a conversation.
 */
import { randomUUID } from 'node:crypto';
import { newConversation } from '../../chats/newConversation';
import type { Script } from './scene';

/**
 * Numbers from 1: `sources('Harbour', 2)` gives “Harbour, part 1” and “Harbour, part 2”, with
 * addresses that end in 1 and 2.
 */
const sources = (subject: string, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    title: `${subject}, part ${index + 1}`,
    url: `https://harbour.example.com/${index + 1}`,
    source: 'Harbour office',
  }));

export const steps: Script = async ({ say, step, pause }) => {
  await say('I look into the lists of the harbour first.\n\n');
  // Opened and ended without a pause between.
  step('load_tools', { names: ['read_file'] }).end('loaded');
  // Both steps are opened before either ends, so two calls run side by side during the pause.
  const lists = ['2023.csv', '2024.csv'].map((file) =>
    step('read_file', { file_path: `/srv/harbour/${file}` }),
  );
  await pause(900);
  for (const list of lists) list.end('name,length\nAnna,12\nBerta,9');

  await say('Both lists are complete. Now I count the boats, and ask what others write about the place.\n\n');
  const count = step('run_command', { command: 'cd /srv/harbour && wc -l 2024.csv | sort' });
  // Counts 20, 40 and so on up to 120, which agrees with the 120 in the final output.
  for (let line = 1; line <= 6; line += 1) {
    count.progress(`read ${line * 20} lines\n`);
    await pause(250);
  }
  count.end({ ok: true, exit_code: 0, output: '120 2024.csv\n', cwd: '/srv/harbour' });
  const known = step('platform_search', { platform: 'xiaohongshu', keyword: 'harbour walk', kind: 'notes' });
  await pause(700);
  known.end({ notes: sources('A walk at the harbour', 3) });
  const plain = step('platform_search', { platform: 'amap', keyword: 'harbour', kind: 'place' });
  await pause(500);
  plain.end({ items: sources('Harbour', 2) });
  const web = step('web_search', { query: 'boats in winter' });
  await pause(700);
  web.end({ results: sources('Boats in winter', 25) });
  const missing = step('read_file', { file_path: '/srv/harbour/2020.csv' });
  await pause(300);
  // The second argument sets how the step ended. The calls above leave it out; here it is `error`,
  // and `cancelled` for the next step.
  missing.end('No such file', 'error');
  const stopped = step('run_command', { description: 'Compare with all years before' });
  await pause(500);
  stopped.end('Stopped: one year is missing', 'cancelled');

  await say('The harbour holds **120 boats**, as many as the year before. The list of 2020 is missing.');
};

const THOUGHTS = [
  'Okay. Let me look at what the question asks for first. The harbour has two quays, and the user speaks of one.',
  '**Comparing the two quays**\nThe northern quay is older, so I should check whether its berths are counted at all. The lists name them apart, which helps.',
  '好的，我先检查一下两个码头的名单，然后再比较船的数量。北码头的泊位更多，但是很多都空着。',
  "I'm going to count the boats that stay in winter. Those are the ones that matter for the answer, because the others leave in October.",
  '因为名单里没有写明浮筒上的船，所以需要单独核对一遍，再把两个数字加起来。',
  'The list of last year names them by their owners. A boat that has changed hands stands there twice, so I count by number.',
  "I've found the missing boats in the list of the harbour office. Now I will write a short answer with both numbers.",
];

export const thinking: Script = async ({ say, think, pause }) => {
  // The first thought is sent alone. The other six follow as one text with blank lines between
  // them, so headings and both languages come within a single stretch of thinking.
  const [first = '', ...others] = THOUGHTS;
  await think(first, 2);
  await think(others.join('\n\n'), 2);
  await pause(1500);
  await say('In winter **84 boats** stay: 61 at the quays and 23 at the buoys.');
};

const PLAN = [
  'Read the lists',
  'Count the boats at both quays, and those at the buoys',
  'Compare with last year',
  'Write it down',
];

export const plan: Script = async ({ say, pause, turn }) => {
  // Runs once more than there are items: five lists for four items. With `done` at 1, the first is
  // completed, the second in progress and the rest pending; with `done` at 4, all are completed.
  for (let done = 0; done <= PLAN.length; done += 1) {
    // Sends the whole list each time, not just the item that changed.
    turn.emit({
      type: 'plan',
      items: PLAN.map((text, index) => ({
        text,
        status: index < done ? 'completed' : index === done ? 'in_progress' : 'pending',
      })),
    });
    await pause(1500);
    // In the last round no item is left to name.
    if (done < PLAN.length) await say(`${PLAN[done]}: done.\n\n`);
  }
};

/** Questions that stay open after the reply has ended. */
export const wait: Script = async ({ say, step, pause }) => {
  await say('I have put a new rope into the basket.\n\n');
  const approval = step('request_approval', { category: 'purchase', target: 'Rope, 20 m' });
  await pause(600);
  // The step itself ends here; what stays open is the question, as the status in its result says.
  // The browser step below does the same with `waiting_user`.
  approval.end({ status: 'pending', category: 'purchase' });
  const browser = step('browser', { url: 'https://shop.example.com/basket' });
  await pause(600);
  browser.end({ status: 'waiting_user', url: 'https://shop.example.com/basket' });
  await say('Please look at the basket in the browser and say whether I may buy it.');
};

export const bots: Script = async ({ say, step, pause, turn, service }) => {
  const bot = { id: randomUUID(), name: 'Harbour master', color: 'teal', shape: 'drop' };
  const making = step('my_bots', { action: 'create', name: bot.name });
  await pause(1200);
  // The bot's chat is stored before the step ends, so it exists when the app hears of the bot. It
  // belongs to the owner of this conversation.
  service.state.chats.conversations.push(
    newConversation({ ownerId: turn.conversation.ownerId, kind: 'bot', title: bot.name, bot }),
  );
  making.end({ ok: true, bot });
  await say(`**${bot.name}** is ready. You find it in the sidebar.`);
};
