/*
 * Scripts that play replies in which tool steps alternate with text. A step is opened, may report
 * progress and is closed with end, and the pauses keep it open for a while. Text is awaited before
 * the next step starts, so that the step comes behind it.
 */
import type { Script } from './scene';

export const tools: Script = async ({ say, think, step, pause, turn }) => {
  await think('**Planning**\n\nSearch, count, write.');
  const items = ['Find the data', 'Count the boats', 'Write it down'];
  // Sends the whole list again, since a plan event replaces the earlier plan. With done at 1, the
  // items are completed, in_progress and pending.
  const showPlan = (done: number) =>
    turn.emit({
      type: 'plan',
      items: items.map((text, index) => ({
        text,
        status: index < done ? 'completed' : index === done ? 'in_progress' : 'pending',
      })),
    });

  showPlan(0);
  await say('Let me look at the harbour first. ');
  const helper = step('agent', { description: 'Find harbour statistics' });
  // Passing the helper's id makes this step a child of the helper, which ends after its children.
  const search = step('web_search', { query: 'boats in the harbour' }, helper.id);
  await pause(800);
  search.end({ results: [{ title: 'Harbour office', url: 'https://harbour.example.com' }] });
  const file = step('read_file', { path: 'harbour/2019.csv' }, helper.id);
  await pause(500);
  file.end('No such file', 'error');
  helper.end('One source found');

  showPlan(1);
  await say('There is one source. Now I count. ');
  const command = step('run_command', { command: 'wc -l boats.csv' });
  for (let line = 1; line <= 5; line += 1) {
    // The five reports run from 20 to 100 lines, which agrees with the final count.
    command.progress(`read ${line * 20} lines\n`);
    await pause(300);
  }
  command.end('100 boats.csv');

  // There are three items, so no index equals 3 and all of them show as completed.
  showPlan(3);
  await say('The harbour holds **100 boats**.');
};

/** Steps whose labels depend on their input, each at its place in the text. */
export const chores: Script = async ({ say, step, pause }) => {
  const done = [
    ['I forget the old berth.', 'memory', { action: 'forget', text: 'Berth 12' }, 'Forgotten'],
    ['The morning brief ends, too.', 'scheduled_tasks', { action: 'delete', title: 'Morning brief' }, 'Gone'],
    [
      'Others like the walk.',
      'platform_search',
      { platform: 'xiaohongshu', keyword: 'harbour' },
      { notes: [] },
    ],
    ['Here is the new list.', 'my_files', { paths: ['out/berths.csv'] }, { ok: true }],
  ] as const;
  for (const [text, name, input, output] of done) {
    await say(`${text}\n\n`);
    const chore = step(name, input);
    await pause(400);
    chore.end(output);
  }
  await say('All of it is done.');
};

export const image: Script = async ({ say, step, pause, turn, service }) => {
  await say('Here is a picture.\n\n');
  const drawing = step('generate_image', { prompt: 'A coast in the evening' });
  await pause(1500);
  // The file has to be in place before the step's end hands out its address.
  const path = service.files.placeSeed(turn.conversation.id, 'coast.jpg');
  const address = `/api/sandbox/${turn.conversation.id}/files/download?path=${encodeURIComponent(path)}`;
  drawing.end({ status: 'success', download_link: address });
  await say(`![A coast in the evening](${address})\n`, 1000);
};
