/** A browser refuses a question faster than anybody answers it. */
const REFUSED_WITHIN_MS = 50;

/**
 * What browsers refuse a page in such a frame happens inside it: its questions, unless it is the user's own, and copying.
 * A question can't wait there for its answer. So it ends what a touch has begun, which is done once more as soon as there
 * is one.
 */
export const REFUSED_IN_FRAME = `<script>{
  const show = (content, buttons, hear) => {
    const box = document.createElement('dialog');
    // The colours of the page are made for its own ground.
    box.style.cssText = 'background: #fff; margin: auto; border: 0; border-radius: 16px; padding: 20px; font: 16px/1.5 system-ui, sans-serif';
    box.innerHTML = '<form method="dialog"><p style="color: #222; margin: 0 0 16px; white-space: pre-wrap"></p></form>';
    box.querySelector('p').append(...content);
    for (const name of buttons) {
      const button = Object.assign(document.createElement('button'), { textContent: name, value: name });
      button.style.cssText = 'color: #222; background: #eee; min-width: 60px; min-height: 44px; margin-right: 8px';
      box.firstChild.append(button);
    }
    // Escape closes only this.
    box.addEventListener('keydown', (event) => event.stopPropagation());
    box.addEventListener('close', () => {
      box.remove();
      hear?.(box.returnValue === 'OK');
    });
    document.documentElement.append(box);
    // The key that has led to it would press its button, too.
    if (window.event?.type === 'keydown') window.event.preventDefault();
    box.showModal();
  };

  const waits = new Error('It waits for an answer.');
  addEventListener('error', (event) => event.error === waits && event.stopImmediatePropagation());
  // What is done once more asks the same again, and has been answered that much.
  let repeated;
  let answers = [];
  let next = 0;
  const ask = (message, unanswered, field) => {
    const cause = window.event ?? repeated;
    const known = cause === repeated ? answers : [];
    if (next < known.length) return known[next++];
    const place = cause?.target;
    // A timer can't be repeated, and whoever has stored something would store it twice.
    if (!(place instanceof Element) || cause.hasStored) {
      if (!field) show([message], ['✕']);
      return unanswered;
    }
    const repeat = (isYes) => {
      repeated = new cause.constructor(cause.type, cause);
      answers = [...known, isYes ? (field?.value ?? true) : unanswered];
      next = 0;
      place.dispatchEvent(repeated);
      // What it has begun may wait for something else.
      setTimeout(() => {
        repeated = undefined;
        answers = [];
      });
    };
    show(field ? [message, '\\n', field] : [message], ['OK', '✕'], (isYes) => setTimeout(repeat, 0, isYes));
    cause.preventDefault();
    cause.stopImmediatePropagation();
    throw waits;
  };
  const inside = {
    alert: (message = '') => show([message], ['OK']),
    confirm: (message = '') => ask(message, false),
    prompt: (message = '', value = '') => ask(message, null, Object.assign(document.createElement('input'), { value, style: 'color: #222; background: #fff' })),
  };
  for (const [name, askInside] of Object.entries(inside)) {
    const askAbove = window[name].bind(window);
    window[name] = (...said) => {
      const askedAt = performance.now();
      const answer = askAbove(...said);
      return performance.now() - askedAt > ${REFUSED_WITHIN_MS} ? answer : askInside(...said);
    };
  }

  const writeText = async (text) => {
    const field = document.createElement('textarea');
    field.value = text;
    // Nothing can be selected behind a dialog.
    (document.activeElement?.closest('dialog') ?? document.documentElement).append(field);
    field.select();
    const isCopied = document.execCommand('copy');
    field.remove();
    if (!isCopied) throw new Error('The browser copies nothing now.');
  };
  Object.defineProperty(navigator, 'clipboard', { value: { writeText } });
  // The frame has no address that a page could change, but for the place in it.
  for (const name of ['pushState', 'replaceState']) {
    const change = history[name].bind(history);
    history[name] = (state, _, address) => {
      const [, place] = String(address).split('#');
      change(state, '', place && 'about:srcdoc#' + place);
    };
  }
  // Only texts are kept for a page. It learns so as in a private window: whoever has another way takes it then.
  class RefusedRequest extends EventTarget {
    constructor() {
      super();
      this.addEventListener('error', (event) => this.onerror?.(event));
      setTimeout(() => {
        this.error = new DOMException('Nothing but texts is kept here.', 'InvalidStateError');
        this.dispatchEvent(new Event('error', { cancelable: true }));
      });
    }
  }
  const refuse = () => new RefusedRequest();
  Object.defineProperty(IDBRequest, Symbol.hasInstance, { value: (one) => one instanceof RefusedRequest });
  Object.defineProperty(window, 'indexedDB', { value: { open: refuse, deleteDatabase: refuse, databases: async () => [] } });
  // Whoever only asks for these would stop with an error. Pages that don't find them do without, or have another way.
  delete Navigator.prototype.serviceWorker;
  delete Navigator.prototype.share;
  delete window.showSaveFilePicker;
}</script>`;
