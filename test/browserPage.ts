import 'fake-indexeddb/auto';

// What the browser's storage needs of the page that it runs in.
const page = new EventTarget();

Object.assign(globalThis, {
  addEventListener: page.addEventListener.bind(page),
  dispatchEvent: page.dispatchEvent.bind(page),
});
