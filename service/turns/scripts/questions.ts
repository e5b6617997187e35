/*
 * Plays the moments when a reply needs the user: questions with options, leave to run a command,
 * and fields on a web page. A script that waits emits a request or opens a step, then awaits
 * turn.waitForAnswer with the same id; two of the question scripts only show their questions and
 * finish. All page requests go through askForPage, whose status decides the closing sentence. Two
 * scripts can have a second request open at the same time.
 */
import { randomUUID } from 'node:crypto';
import { ruleFor } from '../../approvals/state';
import { takeLogin } from '../../cloud-browser/savedState';
import { usableComputers } from '../../computers/chosenComputer';
import { type Fields, textOf } from '../../core/http';
import type { Scene, Script } from './scene';

const WAY = { question: 'Which way shall we go?', options: ['By boat', 'By train', 'On foot'] };

export const ask: Script = async ({ say, step, turn }) => {
  await say('One question before I begin.\n\n');
  // The step stays open while the user thinks; its id is the one under which the answer is
  // awaited.
  const asked = step('ask_user_question', WAY);
  const answer = await turn.waitForAnswer(asked.id);
  // The question and options are given again with the answer, so the ended step holds all of it.
  asked.end({ ...WAY, status: 'answered', answer });
  await say(`Then we go like this: ${answer}.`);
};

export const askLater: Script = async ({ say, step }) => {
  await say('Tell me a little more, and I plan the day.\n\n');
  const questions = [
    WAY,
    { question: 'What do you want to see?', options: ['The harbour', 'Gardens', 'Museums'], multiple: true },
    { question: 'When do we leave?', options: ['At six', 'At nine', 'After lunch'] },
  ];
  // Ended at once with "shown" and without waiting, so the reply finishes with the questions still
  // open. The first question stands both at the top level and in the list.
  step('ask_user_question', { ...WAY, questions }).end({ ...WAY, questions, status: 'shown' });
};

const PLACES = ['the northern quay', 'the southern quay', 'the buoys', 'the old shipyard'];
const wordy = (place: string) =>
  `Near ${place}, where it is quiet in the evening, the way to the town is short, and a place is free from May on`;

/** Questions too long to be shown within the list of messages. */
export const askWordily: Script = async ({ say, step }) => {
  await say('I can look for a berth. Some things only you know.\n\n');
  // Four questions, each with all four places as options.
  const questions = ['boat', 'boat of your sister', 'guests', 'dinghy'].map((who) => ({
    question: `Where should the ${who} lie?`,
    options: PLACES.map(wordy),
  }));
  const [first] = questions;
  step('ask_user_question', { ...first, questions }).end({ ...first, questions, status: 'shown' });
};

const TIDYING = 'rm ~/Downloads/*.tmp';

/** Chats in which the owner chose "Allow for this chat", which covers only the owner's own messages. */
const allowedIn = new WeakSet<Scene['turn']['conversation']>();

export const confirm: Script = async ({ say, step, turn, service }) => {
  const { conversation, payerId } = turn;
  // payerId stands for the person whose message started this turn, who may be a guest in the
  // owner's chat.
  const isOwner = payerId === conversation.ownerId;
  const [computer] = usableComputers(service.state, turn);
  // A guest needs a shared computer. This returns before the step is opened, so no command is left
  // unfinished.
  if (!isOwner && !computer) return say('No computer is shared with this chat.');
  await say('I would like to tidy up your downloads.\n\n');
  const command = step('local_bash', { command: TIDYING });
  // Shared by the two ways to go ahead: at once by rule, or after the user's answer.
  const done = async () => {
    command.end('12 files deleted');
    await say('Done: 12 files are gone.');
  };
  const rule = ruleFor(service.state.approvals, conversation.ownerId, 'delete', TIDYING);
  // The owner's rule and the choice for this chat spare only the owner the question; a guest is
  // asked each time.
  if (isOwner && (rule === 'allow' || allowedIn.has(conversation))) return done();

  // The event carries this id and the wait below uses it, while call_id ties the question to the
  // command's step.
  const id = randomUUID();
  turn.emit({
    type: 'tool_confirm',
    id,
    call_id: command.id,
    kind: 'run',
    title: 'Delete temporary files',
    target: TIDYING,
    category: 'delete',
    detail: '12 files',
    tool: 'local_bash',
    computer: computer?.name ?? 'MacBook',
  });
  const decision = await turn.waitForAnswer(id);
  // A guest's "always" counts for this one time. The set holds the conversation object weakly and
  // in memory, so a restart of the process forgets the choice.
  if (isOwner && decision === 'always') allowedIn.add(conversation);
  if (decision !== 'deny') return done();
  // The step ends as an error, which sets a refusal apart from a command that ran.
  command.end('The user said no', 'error');
  await say('Then I leave them alone.');
};

const LIBRARY = { host: 'library.example.com', origin: 'https://library.example.com' };
/**
 * The key is the kind of request. "confirm" has no entry, so askForPage opens the start page of
 * the site for it.
 */
const PAGES: Readonly<Record<string, string>> = {
  login: `${LIBRARY.origin}/login`,
  code: `${LIBRARY.origin}/code`,
  form: `${LIBRARY.origin}/card`,
};

/** How long the page waits for an answer; with "brief" in the message it is ten seconds. */
const PATIENCE_MS = 10 * 60_000;
const BRIEF_MS = 10_000;

/**
 * Lets the user fill in the page's fields in the chat or in the browser. Returns "filled", "skipped" or
 * "expired".
 */
async function askForPage(scene: Scene, request: Fields): Promise<string> {
  const { step, turn, prompt, service } = scene;
  const url = PAGES[textOf(request.kind)] ?? `${LIBRARY.origin}/`;
  // The browser belongs to the owner of the conversation, whoever wrote the message.
  const page = service.browsers.of(turn.conversation.ownerId);
  page.wake();
  page.open(url);
  const browser = step('browser', { url });
  // A fresh request_id for each call keeps two open requests apart, so an answer reaches the one
  // it was meant for.
  const ids = { request_id: randomUUID(), call_id: browser.id };
  // Only a form has its own type; login, code and confirm share the other one and differ by kind.
  // The request is spread last, so its fields win over those above.
  turn.emit({
    type: request.kind === 'form' ? 'browser_input_request' : 'browser_login_request',
    ...ids,
    conversation_id: turn.conversation.id,
    ...LIBRARY,
    url,
    ...request,
  });
  // Running out of time is itself an answer: "expired" ends the wait below just as a user's answer
  // would.
  const expiry = setTimeout(
    () => turn.answer(ids.request_id, 'expired'),
    prompt.includes('brief') ? BRIEF_MS : PATIENCE_MS,
  );
  // finally stops the timer even when the wait fails, so it can't answer a request that is over.
  const answer = turn.waitForAnswer(ids.request_id).finally(() => clearTimeout(expiry));
  const status = await answer;
  // Sent for every kind of request and before the step ends, with the ids of the request that it
  // closes.
  turn.emit({ type: 'browser_login_resolved', ...ids, status });
  const end = { status: 'ready', title: 'My books' };
  // "manual" means that the user goes on in the browser; every other status is final here.
  if (status !== 'manual') {
    browser.end(end);
    return status;
  }
  // The chat links to the page, which may have been left.
  browser.end({ status: 'waiting_user', url });
  const help = page.askForHelp('Please finish this step on the page.');
  // This second wait has no timer. The handoff ends even if the wait fails.
  await turn.waitForAnswer(help).finally(page.endHandoff);
  // The first step has already ended as waiting_user, so the result needs a new one.
  step('browser', { url }).end(end);
  return 'filled';
}

export const signIn: Script = async (scene) => {
  const { say, step, turn, service } = scene;
  const books = 'You have two books to bring back.';
  await say('The library wants to know who you are.\n\n');
  // The login is looked up by owner and host; when one is found, the user is not asked at all.
  const saved = takeLogin(service.state.saved, turn.conversation.ownerId, LIBRARY.host);
  if (saved) {
    step('browser', { url: PAGES.login }).end({ status: 'ready', title: 'My books' });
    return say(`I have signed in as ${saved.username}, as you saved it. ${books}`);
  }
  const status = await askForPage(scene, { kind: 'login' });
  await say(status === 'filled' ? books : 'Then I go on without signing in.');
};

export const signInCode: Script = async (scene) => {
  await scene.say('The library has sent you a code.\n\n');
  const status = await askForPage(scene, { kind: 'code', numeric: true, mail: 'none' });
  await scene.say(status === 'filled' ? 'The code was right.' : 'Then I go on without the code.');
};

export const form: Script = async (scene) => {
  await scene.say('The library needs a few details for your new card.\n\n');
  // Not awaited yet, so that a second request can open beside it. askForPage runs up to its first
  // await at once, so the form is emitted before the code request.
  const asked = askForPage(scene, {
    kind: 'form',
    submit_label: 'Order card arrow_forward',
    fields: [
      { id: 'name', label: 'Name on the card', required: true, autocomplete: 'name' },
      { id: 'born', label: 'Date of birth', date: 'date', autocomplete: 'bday' },
      {
        id: 'branch',
        label: 'Branch',
        value: 'harbour',
        options: [
          { value: 'harbour', label: 'Harbour' },
          { value: 'park', label: 'Park' },
        ],
      },
      { id: 'note', label: 'Remarks', multiline: true },
      { id: 'reader', label: 'Number of the old card', value: '4711', masked: true, keyboard: 'numeric' },
      { id: 'pin', label: 'New PIN', secret: true, masked: true, keyboard: 'numeric', max_length: 6 },
    ],
  });
  // Without the words this is false, which Promise.all passes through like a finished promise.
  const alsoAsked = scene.prompt.includes('and code') && askForPage(scene, { kind: 'code', mail: 'none' });
  // Waits for both requests, but only the form's status chooses the last sentence.
  const [status] = await Promise.all([asked, alsoAsked]);
  await scene.say(status === 'filled' ? 'Your card is on its way.' : 'Then there is no card for now.');
};

export const pageConfirm: Script = async (scene) => {
  await scene.say('Both books can be kept for longer.\n\n');
  const asked = askForPage(scene, {
    kind: 'confirm',
    label: 'Renew for €2',
    hint: 'Renews two books until January 20 for €2.',
  });
  // Runs the whole confirm script beside the page request, so its own sentences may come while the
  // page still waits.
  const alsoAsked = scene.prompt.includes('and command') && confirm(scene);
  const [status] = await Promise.all([asked, alsoAsked]);
  await scene.say(status === 'filled' ? 'Both are yours until January 20.' : 'Then they go back on time.');
};
