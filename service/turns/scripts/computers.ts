/*
 * Plays replies in which the assistant works on a user's desktop or in a cloud browser and then
 * needs the user's hands. `computer` acts on the live desktop and sends a picture after each
 * action; without a usable computer, or for a turn in the cloud, it passes to `cloudComputer`. The
 * cloud scripts share `lookForBerth`, which ends with a request for help. After that, one ends its
 * reply, while the other waits for the answer and goes on in the same turn.
 */
import { CHECK, HANDOFF } from '../../cloud-browser/handoffStep';
import { chosenComputer, mayUseCloud, usableComputers } from '../../computers/chosenComputer';
import type { Desktop } from '../../computers/live/desktop';
import type { Point } from '../../core/geometry';
import type { Fields } from '../../core/http';
import type { Scene, Script } from './scene';

/** The computer chosen for the message, else the first that the chat may use. */
function workplaceOf({ turn, service }: Scene) {
  // Undefined if the chat may use no computer, which callers have to expect.
  const found = chosenComputer(service.state, turn) ?? usableComputers(service.state, turn)[0];
  return found && { device_id: found.id, computer: found.name };
}

/**
 * Fixed places on the desktop. The same point drives the action and is reported to the app, so the
 * pointer shown can't differ from the click.
 */
const FIELD: Point = { x: 390, y: 222 };
const BUTTON: Point = { x: 240, y: 332 };
const BERTH: Point = { x: 560, y: 520 };

/** The assistant's actions on the desktop. Each returns the fields that describe the action to the app. */
const STEPS: readonly ((desktop: Desktop) => Fields)[] = [
  (desktop) => {
    desktop.click(FIELD);
    return { action: 'click', ...FIELD };
  },
  (desktop) => {
    desktop.type('Seagull');
    return { action: 'type' };
  },
  (desktop) => {
    // Read at the moment of the action, since the box may have been moved. With the box at 100,
    // 100 the drag starts at 140, 140.
    const { box } = desktop.state();
    const from = { x: box.x + 40, y: box.y + 40 };
    desktop.press(from);
    desktop.release(BERTH);
    return { action: 'drag', ...from, x2: BERTH.x, y2: BERTH.y };
  },
  (desktop) => {
    desktop.click(BUTTON);
    return { action: 'click', ...BUTTON };
  },
];
const STEP_MS = 700;
const POINTING_MS = 30;

/** "demo computer 100" moves only the pointer, a hundred times. */
const pointings = (prompt: string) => Number(/demo computer (\d{1,3})\b/.exec(prompt)?.[1] ?? 0);

export const computer: Script = async (scene) => {
  const { say, step, pause, turn, service } = scene;
  const workplace = workplaceOf(scene);
  if (!workplace || turn.state.run_location === 'cloud') return cloudComputer(scene);
  await say('I fill in the form of the harbour office on your computer.\n\n');
  const work = step('computer_use', { task: 'Fill in the form' });
  const live = service.desktops.of(workplace.device_id);
  const { desktop } = live;
  // The picture is taken when this is called. In `show(act(desktop))` the action runs first, so
  // the picture shows its result. `call_id` ties the frame to the open step.
  const show = async (frame: Fields) =>
    turn.emit({
      type: 'computer_frame',
      tool: 'computer_use',
      call_id: work.id,
      source: 'screen',
      ...workplace,
      ...desktop.pictureSize(),
      image: `data:image/jpeg;base64,${(await desktop.picture.jpeg()).toString('base64')}`,
      ...frame,
    });

  for (const act of STEPS) {
    // The assistant waits while a user controls the computer.
    while (live.lease) await pause(STEP_MS);
    // Nothing is awaited between the check of the lease and this line, so no user can take control
    // in between.
    live.isBusy = true;
    try {
      await show(act(desktop));
      await pause(STEP_MS);
    } finally {
      // Also runs when a picture or pause fails; otherwise the desktop would stay marked as busy.
      live.isBusy = false;
    }
    // A second pause with `isBusy` off, before the lease is checked again.
    await pause(STEP_MS);
  }
  // Only the reported pointer moves; the desktop gets no call. For 100, `x` runs from 200 to 299.
  // Without a number in the prompt, the loop is skipped.
  for (let moved = 0; moved < pointings(scene.prompt); moved += 1) {
    await show({ action: 'move', x: 200 + moved, y: 400 });
    await pause(POINTING_MS);
  }
  const reason = 'Please enter the code that the harbour office has sent to your phone.';
  await show({ action: 'handoff', status: 'waiting_user', reason });
  // The step ends as waiting and so does the reply. `computerGoesOn` opens a new step for the
  // rest.
  work.end({ local: true, status: 'waiting_user', ...workplace, reason });
  await say('The office asks for a code that only you have.');
};

export const computerGoesOn: Script = async (scene) => {
  const { say, step, pause } = scene;
  const work = step('computer_use', { task: 'Send the form' });
  await pause(1200);
  // If no computer is found any more, spreading undefined adds no fields.
  work.end({ local: true, status: 'completed', ...workplaceOf(scene) });
  await say('Thank you. The form has been sent.');
};

const BERTHS = 'https://harbour.example.com/berths';
const REASON = 'Please show the page that you are human: take the boat to its quay.';

/**
 * Leaves the step open, so that the caller decides when it ends. The page is opened before the
 * request, so the user is asked about what the browser shows.
 */
export function askForHands({ step, turn, service }: Scene) {
  const browser = service.browsers.of(turn.conversation.ownerId);
  const handoff = step('browser', HANDOFF.input);
  browser.open(CHECK);
  return { browser, handoff, request: browser.askForHelp(REASON) };
}

/** In shared chats, friends can use only the computers that the owner shares with them. */
const onCloud =
  (script: Script): Script =>
  (scene) =>
    mayUseCloud(scene.service.state, scene.turn)
      ? script(scene)
      : scene.say('I can’t do this here: no computer is shared with you in this chat.');

async function lookForBerth(scene: Scene) {
  const { say, step, pause, turn, service } = scene;
  const browser = service.browsers.of(turn.conversation.ownerId);
  browser.wake();
  await say('I look for a berth on the pages of the harbour.\n\n');
  const search = step('browser', { action: 'open', url: BERTHS });
  browser.open(BERTHS);
  // Scrolls four times by 300, 1,200 in all, with a pause before each.
  for (let turns = 0; turns < 4; turns += 1) {
    await pause(800);
    browser.take([{ t: 'wheel', x: 640, y: 400, dx: 0, dy: 300 }]);
  }
  search.end({ status: 'ready', url: BERTHS });
  return askForHands(scene);
}

export const cloudComputer = onCloud(async (scene) => {
  const { handoff } = await lookForBerth(scene);
  await scene.pause(1500);
  // The request for help stays open after this reply, because nothing here waits for it.
  handoff.end(HANDOFF.output);
  await scene.say('The page wants to know that you are human. Please take over for a moment.');
});

/** Like `cloudComputer`, but the reply waits until the user is done. */
export const cloudComputerWaits = onCloud(async (scene) => {
  const { browser, handoff, request } = await lookForBerth(scene);
  handoff.end(HANDOFF.output);
  // `finally` ends the handoff whether the wait succeeds or fails. `endHandoff` is passed on its
  // own, so it has to work without `this`. After a failure the error goes on and the next line
  // isn't reached.
  await scene.turn.waitForAnswer(request).finally(browser.endHandoff);
  await cloudGoesOn(scene);
});

export const cloudGoesOn: Script = async ({ say, step, pause, turn, service }) => {
  // The browser was left on the check page, so the berths have to be opened again.
  service.browsers.of(turn.conversation.ownerId).open(BERTHS);
  const browser = step('browser', { action: 'open', url: BERTHS });
  await pause(1000);
  browser.end({ status: 'ready' });
  const { routine } = turn.conversation;
  // A conversation that belongs to a routine names it in the closing words; others get the answer
  // about the berth.
  await say(routine ? `Thank you. “${routine.title}” is done.` : 'Thank you. Berth 12 is free until Sunday.');
};
