/*
 * Builds the text of a script that puts its own `alert`, `confirm` and `prompt` in place of the
 * page's. `ask` first looks for an answer that is already known. Without one it shows a box, then
 * either throws `waits` to end the running code or returns what a refusal would. The answer comes
 * back through a reload with the session storage, through the same event sent again, or through
 * `hold`. Recorded random numbers keep a second run like the first. The texts put in at its top
 * share one block with it, and `placeOfPage` must exist by the time somebody answers.
 */
import { COUNTS_IN } from './countsBefore';
import { HELD_ANSWERS } from './heldAnswers';
import { PLAYS_AGAIN } from './playsAgain';
import { QUESTION_BOX } from './questionBox';

/** Under this name, answers wait in the session of a page that begins anew. */
const ANSWERS = 'duriv:answers';

/** Some browsers refuse the questions of the user's own page, too: faster than anybody answers it. */
const REFUSED_WITHIN_MS = 50;

/**
 * Put in only for the user's own page, in place of the plain `Object.assign`. The value can't tell
 * a refusal by the browser from one by the user, since `confirm` gives false for both, so the time
 * decides. False after 2 ms means that nobody has seen the question, and it is asked again inside
 * the page. False after 2000 ms is somebody's answer and is returned. Exactly 50 ms still counts
 * as refused. `askAbove` has to be taken before `window[name]` is replaced, or the new function
 * would call itself without end.
 */
const ASK_ABOVE_FIRST = `
  for (const [name, askInside] of Object.entries(inside)) {
    const askAbove = window[name].bind(window);
    window[name] = (...said) => {
      const askedAt = performance.now();
      const answer = askAbove(...said);
      return performance.now() - askedAt > ${REFUSED_WITHIN_MS} ? answer : askInside(...said);
    };
  }`;

/** At once, by a page that doesn't wait for its answers. */
const MOST_SHOWN = 8;

/** What a game or a quiz draws before it asks. Some pages draw millions. */
const MOST_DRAWN = 1000;

/**
 * Browsers refuse questions to a page in such a frame, unless it is the user's own: so they come up inside it. There, none
 * can wait for its answer.
 *
 * - What asks as the page begins ends there, and the page begins anew with the answer.
 * - What a touch has begun ends there, too, and is done once more with the answer.
 * - What can't be done twice goes on as if somebody had refused, and gets the answer with the next press on the same button,
 *   which shows itself.
 * - Who is asked to play again has seen the end: that goes on, too, and the page begins anew if they agree.
 */
export const questionsInFrame = (own: boolean) => `<script>{
${QUESTION_BOX}
${HELD_ANSWERS}
${COUNTS_IN}

  const waits = new Error('It waits for an answer.');
  addEventListener('error', (event) => event.error === waits && event.stopImmediatePropagation());
  addEventListener('unhandledrejection', (event) => event.reason === waits && event.stopImmediatePropagation());
  // Many pages catch whatever fails, and tell of it.
  let isStopped = false;
  const stop = () => {
    isStopped = true;
    setTimeout(() => { isStopped = false; });
    throw waits;
  };
  const begun = JSON.parse(sessionStorage.getItem('${ANSWERS}') || '{"heard":[],"numbers":[]}');
  sessionStorage.removeItem('${ANSWERS}');
  // What is done once more draws the same numbers: a quiz asks for the same sum.
  let { numbers } = begun;
  let drawn = 0;
  const { random } = Math;
  Math.random = () => {
    if (drawn === ${MOST_DRAWN}) return random();
    if (drawn === numbers.length) numbers.push(random());
    return numbers[drawn++];
  };
  // Until then nothing is lost when the page begins anew.
  let isTouched = false;
  // A file that was read "loads", too.
  const isStarting = () =>
    !isTouched ||
    document.readyState === 'loading' ||
    (window.event?.target === document && /^(load|pageshow|DOMContentLoaded|readystatechange)$/.test(window.event.type));
  // It tells and asks the same again, too. Nobody reads that twice, and an answer is for its own question only.
  const start = { heard: begun.heard, next: 0 };
  const runs = new WeakMap();
  let repeated;
  const runNow = () => {
    const cause = window.event ?? repeated;
    if (isStarting() || !(cause?.target instanceof Element)) return start;
    if (!runs.has(cause)) runs.set(cause, { cause, place: cause.target, heard: [], next: 0 });
    return runs.get(cause);
  };
  const hearAgain = (run, said) => {
    const at = run.heard.findIndex((one, place) => place >= run.next && one.said === said);
    if (at >= 0) run.next = at + 1;
    return run.heard[at];
  };
  // Done once more, a score has grown.
  const named = (kind, message) => kind + ' ' + String(message).replace(/\\d+/g, '0');
  const beginWith = (answered) => {
    sessionStorage.setItem('${ANSWERS}', JSON.stringify({ heard: [...start.heard, answered], numbers }));
    placeOfPage.reload();
  };

  for (const type of ['pointerdown', 'keydown', 'click'])
    addEventListener(type, (event) => {
      // A button may press another one, as that of a file.
      if (boxes.length || !event.isTrusted) return;
      isTouched = true;
      drawn = 0;
      numbers = type === 'click' ? hearClick(event) : [];
    }, true);
  // A page that began anew would lose it.
  let hasWritten = false;
  addEventListener('input', (event) => {
    if (boxes.length) return;
    // Who comes back to a page finds what they wrote there before.
    isTouched = true;
    if (event.isTrusted && event.composedPath()[0].matches?.(':read-write')) hasWritten = true;
  }, true);

  const watcher = new MutationObserver(() => {});
  watcher.observe(document, { childList: true, subtree: true });
  // Done once more, a list would grow again, and a number change again. Other words only become the same ones.
  const hasCounted = () => {
    // Around the page are only our own boxes.
    const changes = watcher.takeRecords().filter(({ target }) => target !== document.documentElement);
    const sumOf = (kind) =>
      changes
        .flatMap((change) => Array.from(change[kind]))
        .map((node) => (node instanceof Element ? '|' : '') + node.textContent.replace(/\\D/g, ''))
        .join('');
    const added = sumOf('addedNodes');
    return added !== '' && added !== sumOf('removedNodes');
  };

  const playAnew = () => {
    // The page may be about to leave.
    late.clear();
    placeOfPage.reload();
  };
  const repeat = ({ cause, place, heard }, answered, playsAgain) => {
    const run = { place, heard: [...heard, answered], next: 0 };
    drawn = 0;
    const begin = (event) => {
      repeated = event;
      runs.set(event, Object.assign(run, { cause: event }));
    };
    // Only after an event of its own does a browser empty a form, or close the window around it.
    const { reset, requestSubmit } = HTMLFormElement.prototype;
    const act = place instanceof HTMLFormElement && { reset, submit: requestSubmit }[cause.type];
    if (act) {
      addEventListener(cause.type, begin, { capture: true, once: true });
      act.call(place, cause.submitter);
      removeEventListener(cause.type, begin, true);
    } else {
      begin(new cause.constructor(cause.type, cause));
      place.dispatchEvent(repeated);
    }
    setTimeout(() => {
      // What it has begun may wait for something else.
      repeated = undefined;
      // Many games no longer get to their question once they are over.
      if (playsAgain && run.next < run.heard.length && !hasWritten) playAnew();
    });
  };
  // What a function does before the question that it has come to.
  const stepsBefore = (asking, { heard }) =>
    String(asking ?? '')
      .split(/\\b(?:confirm|prompt)\\s*\\(/)
      .slice(0, heard.filter((one) => 'answer' in one).length + 1)
      .join('');
  const ask = (message, unanswered, asking, field) => {
    const words = field ? [message, '\\n', field] : [message];
    const show = (hear) =>
      showQuestion(words, ['OK', '✕'], (isYes) => setTimeout(hear, 0, isYes ? (field?.value ?? true) : unanswered));
    const said = named(field ? 'prompt' : 'confirm', message);
    const run = runNow();
    const isBegun = !isStarting();
    const known = hearAgain(run, said) ?? (isBegun && heldAnswer(said));
    if (known) return known.answer;
    if (!isBegun) {
      show((answer) => beginWith({ said, answer }));
      stop();
    }
    const { cause } = run;
    // A timer can't be repeated, and whoever has stored or counted something would do so twice. Who asks something else each
    // time, as about the next of many files, would never come to an end.
    const isRepeatable =
      run !== start && !cause.hasStored && !hasCounted() && !run.heard.slice(run.next).some((one) => 'answer' in one);
    const playsAgain = !field && ${PLAYS_AGAIN}.test(message);
    const hasChanged = !isRepeatable || countsIn(stepsBefore(asking, run));
    if (!hasChanged && !playsAgain) {
      show((answer) => repeat(run, { said, answer }));
      cause.preventDefault();
      cause.stopImmediatePropagation();
      stop();
    }
    // Some ask until somebody agrees.
    if (boxes.length >= ${MOST_SHOWN}) stop();
    const press = pressed;
    show((answer) => {
      if (answer === unanswered) return;
      if (playsAgain && isRepeatable) repeat(run, { said, answer }, true);
      else if (playsAgain && !hasWritten) playAnew();
      // Numbers may name what was done. Only what somebody has worked out needs them again.
      else hold(press, { said, answer }, field ? numbers : []);
    });
    return unanswered;
  };
  const inside = {
    alert: (message = '') => {
      if (isStopped) return;
      const run = runNow();
      const said = named('alert', message);
      if (hearAgain(run, said)) return;
      run.heard.splice(run.next++, 0, { said });
      showQuestion([message], ['OK']);
    },
    // Only plain functions know who has called them.
    confirm: function confirm(message = '') { return ask(message, false, confirm.caller); },
    prompt: function prompt(message = '', value = '') {
      return ask(message, null, prompt.caller, Object.assign(document.createElement('input'), { value }));
    },
  };
  ${own ? ASK_ABOVE_FIRST : 'Object.assign(window, inside);'}
}</script>`;
