/*
 * Holds the fallback reply, which repeats the message, and scripts that test how a reply travels:
 * slowly, at great length, over a cut connection, with messages held back or with storage full.
 * The fallback adds what is known from instructions, project files and memory. A late message is
 * answered in the same quoting form.
 */
import { textOfContent } from '../../chats/messages';
import { writtenLanguage } from '../../core/writtenLanguage';
import { choicesOf, rememberFromChat } from '../../memory/memories';
import { fillStorage } from '../../usage/stored';
import { PLAIN_WORDS, type PlainWords } from './plainWords';
import type { Scene, Script } from './scene';

/** Sentences that show what the assistant knows of the project and the user. */
function knownWords({ turn, prompt, service: { state } }: Scene, words: PlainWords): string {
  const { ownerId, projectId, incognitoAliveAt } = turn.conversation;
  // Only the owner's own messages change the owner's memory.
  const mayRemember = incognitoAliveAt === undefined && turn.payerId === ownerId;
  // These are the choices of the conversation's owner, even when someone else wrote the message.
  const { instructions } = choicesOf(state, ownerId);
  const project = state.projects.projects.find(({ id }) => id === projectId);
  // A file id that the library does not have yields an empty array, which flatMap drops.
  const files = (project?.files ?? []).flatMap(
    ({ id }) => state.files.library.find((file) => file.id === id)?.name ?? [],
  );
  // The order here is the order in the reply. rememberFromChat changes the state, so mayRemember
  // has to stand before it: && then skips the call in incognito chats and for messages of others.
  return [
    instructions.trim() && words.instructions(instructions.trim()),
    mayRemember && rememberFromChat(state, ownerId, projectId, prompt) && words.remembered,
    project?.instructions && words.project(project.name, project.instructions),
    files.length > 0 && words.files(files),
  ]
    .filter(Boolean)
    .map((line) => `${line}\n\n`)
    .join('');
}

/**
 * Each line gets its own mark, blank ones too; otherwise a blank line would end the Markdown
 * quote.
 */
const quoted = (text: string) =>
  text
    .split('\n')
    .map((line) => `> ${line}`)
    .join('\n');

/** Answers messages that arrive after the last word. */
export const answerLate: Script = async ({ turn: { state, conversation }, say }) => {
  // The latest steer is read anew after each say, because another may arrive while the answer is
  // written. The loop ends only if say makes partial_content longer.
  for (let last = state.steers.at(-1); last; last = state.steers.at(-1)) {
    // Text was written after this message, so it came before the last word. With 40 characters
    // written, offset 40 is answered and offset 39 is not.
    if (last.text_offset < state.partial_content.length) return;
    const id = last.client_message_id;
    const message = conversation.messages.find((one) => one.id === id);
    const text = textOfContent(message?.content ?? '');
    await say(`\n\n${PLAIN_WORDS[writtenLanguage(text)].wrote}\n\n${quoted(text)}\n`);
  }
};

export const plain: Script = async (scene) => {
  const { prompt, say, think } = scene;
  const words = PLAIN_WORDS[writtenLanguage(prompt)];
  // The length counts UTF-16 units, so many emoji count as two.
  await think(words.read(prompt.length));
  await say(
    `${knownWords(scene, words)}${words.wrote}\n\n${quoted(prompt)}\n\n${words.repeats}` +
      '\n\n- `demo tools`\n- `demo ask`\n- `demo image`\n',
  );
};

/** Takes two minutes: time to steer, stop, leave and return. */
export const slow: Script = async ({ say, pause, think }) => {
  await think('**Taking my time**');
  // A hundred pauses of 1.1 seconds make 110 seconds, besides the time that say takes.
  for (let line = 1; line <= 100; line += 1) {
    await say(`${line}. One more line, slowly.\n`);
    await pause(1100);
  }
};

export const long: Script = async ({ say }) => {
  // The paragraph has 976 characters: 25 sentences of 39, less the last space, plus two line
  // breaks.
  const paragraph = `${'The sea was calm and the boat went on. '.repeat(25).trim()}\n\n`;
  const length = 200_000;
  // 205 paragraphs make 200,080 characters, and slice cuts them to exactly 200,000.
  await say(paragraph.repeat(Math.ceil(length / paragraph.length)).slice(0, length), 1000);
};

/** Breaks the connection halfway, and continues on the next one. */
export const drop: Script = async ({ say, turn, pause }) => {
  await say('The first half arrives on the first connection. ');
  turn.cutListeners();
  // The pause lies between the cut and the second half, which leaves a gap of 1.5 seconds in the
  // text.
  await pause(1500);
  await say('The second half was written while nobody listened.');
};

export const hold: Script = async ({ say, pause, turn }) => {
  // Set before the first line, so that it holds for the whole reply of at least 24 seconds.
  turn.holdsSteers = true;
  for (let line = 1; line <= 20; line += 1) {
    await say(`${line}. Messages wait.\n`);
    await pause(1200);
  }
};

export const storageFull: Script = async ({ say, turn, service: { state } }) => {
  const owner = state.account.accounts.find(({ id }) => id === turn.conversation.ownerId);
  // If the account is not found, the reply is the same but no storage is filled.
  if (owner) fillStorage(state, owner);
  await say('I can’t save the report: there is no room left.\n\n');
  await say('<qelquota>{"kind":"storage","message":"Storage is full"}</qelquota>', 1000);
};
