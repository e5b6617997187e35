import { randomUUID } from 'node:crypto';
import type { Script } from './scene';

const WAY = { question: 'Which way shall we go?', options: ['By boat', 'By train', 'On foot'] };

export const ask: Script = async ({ say, step, turn }) => {
  await say('One question before I begin.\n\n');
  const asked = step('ask_user_question', WAY);
  const answer = await turn.waitForAnswer(asked.id);
  asked.end({ ...WAY, status: 'answered', answer });
  await say(`Then we go like this: ${answer}.`);
};

/** Three questions that the reply leaves open: the next message answers them. */
export const askLater: Script = async ({ say, step }) => {
  await say('Tell me a little more, and I plan the day.\n\n');
  const questions = [
    WAY,
    { question: 'What do you want to see?', options: ['The harbour', 'Gardens', 'Museums'], multiple: true },
    { question: 'When do we leave?', options: ['At six', 'At nine', 'After lunch'] },
  ];
  step('ask_user_question', { ...WAY, questions }).end({ ...WAY, questions, status: 'shown' });
};

export const confirm: Script = async ({ say, step, turn }) => {
  await say('I would like to tidy up your downloads.\n\n');
  const command = step('local_bash', { command: 'rm ~/Downloads/*.tmp' });
  const id = randomUUID();
  turn.emit({
    type: 'tool_confirm',
    id,
    call_id: command.id,
    kind: 'run',
    title: 'Delete temporary files',
    target: 'rm ~/Downloads/*.tmp',
    detail: '12 files',
    tool: 'local_bash',
    computer: 'MacBook',
  });
  const decision = await turn.waitForAnswer(id);
  if (decision === 'deny') {
    command.end('The user said no', 'error');
    await say('Then I leave them alone.');
  } else {
    command.end('12 files deleted');
    await say('Done: 12 files are gone.');
  }
};

export const signIn: Script = async ({ say, step, turn }) => {
  await say('The library wants to know who you are.\n\n');
  const browser = step('browser', { url: 'https://library.example.com' });
  const request = {
    request_id: randomUUID(),
    call_id: browser.id,
    conversation_id: turn.conversation.id,
    kind: 'login',
    host: 'library.example.com',
    origin: 'https://library.example.com',
    url: 'https://library.example.com/login',
  };
  turn.emit({ type: 'browser_login_request', ...request });
  const status = await turn.waitForAnswer(request.request_id);
  turn.emit({ type: 'browser_login_resolved', request_id: request.request_id, call_id: browser.id, status });
  browser.end({ status: 'ready', title: 'My books' });
  await say(status === 'filled' ? 'You have two books to bring back.' : 'Then I go on without signing in.');
};
