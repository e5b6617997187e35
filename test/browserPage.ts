import 'fake-indexeddb/auto';

// The globals of a page that the browser's storage uses.
const page = new EventTarget();

Object.assign(globalThis, {
  addEventListener: page.addEventListener.bind(page),
  dispatchEvent: page.dispatchEvent.bind(page),
});
