import { choicesOf, rememberFromChat } from '../../memory/memories';
import type { Scene, Script } from './scene';

/** What the chat's project asks for, so that one sees that it was read. */
function projectWords({ turn, service: { state } }: Scene): string {
  const project = state.projects.projects.find(({ id }) => id === turn.conversation.projectId);
  if (!project) return '';
  const names = project.files.flatMap(
    ({ id }) => state.files.library.find((file) => file.id === id)?.name ?? [],
  );
  return [
    project.instructions && `I follow the instructions of ${project.name}: ${project.instructions}`,
    names.length > 0 && `I know its files: ${names.join(', ')}.`,
  ]
    .filter(Boolean)
    .map((line) => `${line}\n\n`)
    .join('');
}

/** What the assistant knows of the user shows in what it says. */
function memoryWords({ turn, prompt, service: { state } }: Scene): string {
  const { ownerId, projectId } = turn.conversation;
  const { instructions } = choicesOf(state, ownerId);
  return [
    instructions.trim() && `I follow your instructions: ${instructions.trim()}`,
    rememberFromChat(state, ownerId, projectId, prompt) && 'I will remember that.',
  ]
    .filter(Boolean)
    .map((line) => `${line}\n\n`)
    .join('');
}

export const plain: Script = async (scene) => {
  const { prompt, say, think } = scene;
  await think(`**Reading the message**\n\nIt has ${prompt.length} characters.`);
  const quoted = prompt
    .split('\n')
    .map((line) => `> ${line}`)
    .join('\n');
  await say(
    `${memoryWords(scene)}${projectWords(scene)}You wrote:\n\n${quoted}\n\nThis machine has no model of its own, so I only **repeat** it. ` +
      'To see more, write one of these:\n\n- `demo tools`\n- `demo ask`\n- `demo image`\n',
  );
};

/** Two minutes: time to steer, to stop, to leave and to come back. */
export const slow: Script = async ({ say, pause, think }) => {
  await think('**Taking my time**');
  for (let line = 1; line <= 100; line += 1) {
    await say(`${line}. One more line, slowly.\n`);
    await pause(1100);
  }
};

export const long: Script = async ({ say }) => {
  const paragraph = `${'The sea was calm and the boat went on. '.repeat(25).trim()}\n\n`;
  const length = 200_000;
  await say(paragraph.repeat(Math.ceil(length / paragraph.length)).slice(0, length), 1000);
};

/** Goes on after the connection broke in the middle of it. */
export const drop: Script = async ({ say, turn, pause }) => {
  await say('The first half arrives on the first connection. ');
  turn.cutListeners();
  await pause(1500);
  await say('The second half was written while nobody listened.');
};

/** Lets no further message in until it is told to. */
export const hold: Script = async ({ say, pause, turn }) => {
  turn.holdsSteers = true;
  for (let line = 1; line <= 20; line += 1) {
    await say(`${line}. Messages wait.\n`);
    await pause(1200);
  }
};

export const storageFull: Script = async ({ say }) => {
  await say('I can’t save the report: there is no room left.\n\n');
  await say('<qelquota>{"kind":"storage","message":"Storage is full"}</qelquota>', 1000);
};
