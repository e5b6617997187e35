/** Under this name, answers wait in the session of a page that begins anew. */
const ANSWERS = 'duriv:answers';

/** Some browsers refuse the questions of the user's own page, too: faster than anybody answers it. */
const REFUSED_WITHIN_MS = 50;

const ASK_ABOVE_FIRST = `
  for (const [name, askInside] of Object.entries(inside)) {
    const askAbove = window[name].bind(window);
    window[name] = (...said) => {
      const askedAt = performance.now();
      const answer = askAbove(...said);
      return performance.now() - askedAt > ${REFUSED_WITHIN_MS} ? answer : askInside(...said);
    };
  }`;

/** A property of a page whose frame is shrunk, and its questions with it: that many times larger they are to be. */
export const SHRUNK_BY = '--duriv-shrunk-by';

/** At once, by a page that doesn't wait for its answers. */
const MOST_SHOWN = 8;

/** What a game or a quiz draws before it asks. Some pages draw millions. */
const MOST_DRAWN = 1000;

/**
 * Browsers refuse questions to a page in such a frame, unless it is the user's own: so they come up inside it. There, none
 * can wait for its answer. It ends what a touch has begun, which is done once more as soon as there is one; what asks as the
 * page begins has it begin anew. All else goes on as if somebody had refused, and gets the answer with the next press on the
 * same button, which shows itself.
 */
export const questionsInFrame = (own: boolean) => `<script>{
  // A browser stops a page while it asks: a game would go on behind the question.
  const { setTimeout } = window;
  const boxes = [];
  const held = new Map();
  const timers = { setTimeout: 'clearTimeout', setInterval: 'clearInterval', requestAnimationFrame: 'cancelAnimationFrame' };
  for (const [name, ending] of Object.entries(timers)) {
    const begin = window[name].bind(window);
    const end = window[ending].bind(window);
    window[name] = (act, ...rest) => {
      const run = (...given) => {
        if (!boxes.length) act(...given);
        else if (name !== 'setInterval') held.set(ending + id, () => run(...given));
      };
      const id = begin(typeof act === 'function' ? run : act, ...rest);
      return id;
    };
    window[ending] = (id) => {
      held.delete(ending + id);
      end(id);
    };
  }
  const goOn = () => {
    // The page may end some of them first.
    for (const [id, run] of held) setTimeout(() => held.delete(id) && run());
  };

  const showQuestion = (content, buttons, hear) => {
    const box = document.createElement('dialog');
    // The colours of the page are made for its own ground.
    box.style.cssText = 'background: #fff; margin: auto; border: 0; border-radius: 16px; padding: 20px; font: 16px/1.5 system-ui, sans-serif; zoom: var(${SHRUNK_BY}, 1)';
    box.innerHTML = '<form method="dialog"><p style="color: #222; margin: 0 0 16px; white-space: pre-wrap"></p></form>';
    box.querySelector('p').append(...content);
    for (const name of buttons) {
      const button = Object.assign(document.createElement('button'), { textContent: name, value: name });
      button.style.cssText = 'color: #222; background: #eee; min-width: 60px; min-height: 44px; margin-right: 8px';
      box.firstChild.append(button);
    }
    // Escape closes only this, and no page takes its answer for a form of its own.
    for (const type of ['keydown', 'submit']) box.addEventListener(type, (event) => event.stopPropagation());
    box.addEventListener('close', () => {
      box.remove();
      boxes.shift();
      boxes[0]?.showModal();
      hear?.(box.returnValue === 'OK');
      setTimeout(goOn);
    });
    document.documentElement.append(box);
    // The key that has led to it would press its button, too.
    if (window.event?.type === 'keydown') window.event.preventDefault();
    // What was told before a question is read first.
    if (boxes.push(box) === 1) box.showModal();
  };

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
    if (!runs.has(cause)) runs.set(cause, { heard: [], next: 0 });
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
  // Given after a press that nothing can repeat: they hold for the next one on the same button.
  let agreed = [];
  let used = 0;
  let agreedAt;
  let pressed;
  let numbersThen = [];
  for (const type of ['pointerdown', 'keydown', 'click'])
    addEventListener(type, (event) => {
      // A button may press another one, as that of a file.
      if (boxes.length || !event.isTrusted) return;
      isTouched = true;
      numbers = [];
      drawn = 0;
      if (type !== 'click') return;
      const path = event.composedPath();
      pressed = path.find((one) => one.matches?.('button, a, input, [role=button]')) ?? path[0];
      if (pressed !== agreedAt || used) agreed = [];
      used = 0;
      if (agreed.length) [numbers, numbersThen] = [numbersThen, []];
    }, true);
  // Who comes back to a page finds what they wrote there before.
  addEventListener('input', () => { isTouched = isTouched || !boxes.length; }, true);
  const hold = (button, answered) => {
    agreed = [...agreed.slice(0, used), answered];
    used = 0;
    agreedAt = button;
    numbersThen = numbers;
    const ring = { outline: '3px solid #2563eb', outlineOffset: '3px' };
    button?.animate?.([ring, { ...ring, outlineColor: 'transparent' }], { duration: 800, iterations: 4 });
  };
  const ask = (message, unanswered, field) => {
    const words = field ? [message, '\\n', field] : [message];
    const show = (hear) =>
      showQuestion(words, ['OK', '✕'], (isYes) => setTimeout(hear, 0, isYes ? (field?.value ?? true) : unanswered));
    const said = named(field ? 'prompt' : 'confirm', message);
    const run = runNow();
    const known = hearAgain(run, said);
    if (known) return known.answer;
    if (isStarting()) {
      show((answer) => beginWith({ said, answer }));
      stop();
    }
    if (agreed[used]?.said === said) return agreed[used++].answer;
    const cause = window.event ?? repeated;
    const place = cause?.target;
    // A timer can't be repeated, and whoever has stored something would store it twice. Who asks something else each time,
    // as about the next of many files, would never come to an end.
    if (run === start || cause.hasStored || run.heard.slice(run.next).some((one) => 'answer' in one)) {
      // Some ask until somebody agrees.
      if (boxes.length >= ${MOST_SHOWN}) stop();
      const button = pressed;
      show((answer) => answer !== unanswered && hold(button, { said, answer }));
      return unanswered;
    }
    const repeat = (answer) => {
      drawn = 0;
      const begin = (event) => {
        repeated = event;
        runs.set(event, { heard: [...run.heard, { said, answer }], next: 0 });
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
      // What it has begun may wait for something else.
      setTimeout(() => { repeated = undefined; });
    };
    show(repeat);
    cause.preventDefault();
    cause.stopImmediatePropagation();
    stop();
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
    confirm: (message = '') => ask(message, false),
    prompt: (message = '', value = '') => ask(message, null, Object.assign(document.createElement('input'), { value, style: 'color: #222; background: #fff' })),
  };
  ${own ? ASK_ABOVE_FIRST : 'Object.assign(window, inside);'}
}</script>`;
