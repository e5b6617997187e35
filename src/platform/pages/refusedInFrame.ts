import { HIDDEN_POINTER } from './hiddenPointer';
import { questionsInFrame } from './questionsInFrame';

/** What browsers refuse a page in such a frame: it gets another way, or doesn't find what would only stop it. */
export const refusedInFrame = (own = false) => `${questionsInFrame(own)}${own ? '' : HIDDEN_POINTER}<script>{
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
  const unusable = ['caches', 'showDirectoryPicker', 'showOpenFilePicker', 'showSaveFilePicker', 'SharedWorker'];
  for (const name of unusable) delete window[name];
  for (const name of ['locks', 'serviceWorker', 'share', 'storage']) delete Navigator.prototype[name];
  const cookies = new Map();
  Object.defineProperty(document, 'cookie', {
    get: () => Array.from(cookies, (cookie) => cookie.join('=')).join('; '),
    set(text) {
      const [name, ...value] = String(text).split(';')[0].split('=');
      cookies.set(name.trim(), value.join('=').trim());
    },
  });
}</script>`;
