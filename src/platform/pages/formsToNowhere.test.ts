/*
 * Runs the script text of `KEEP_FORMS` without a browser, on objects made by hand, and checks
 * whether a submit gets stopped.
 */
import { KEEP_FORMS } from './formsToNowhere';

test.each([
  ['a form that leads to a page', { action: 'menu.html' }, {}, true],
  ['a form without an address', {}, {}, false],
  ['a form whose button has one', {}, { formaction: 'menu.html' }, true],
  ['a form that is posted to nobody', { method: 'post', action: 'order' }, {}, false],
  ['a form with the password of an app', { method: 'POST', password: '' }, {}, true],
  ['a form that closes its dialog', { method: 'dialog' }, {}, true],
])('on phones, %s is sent: %s', (_, given, button, expected) => {
  // A missing attribute gives null, as in the DOM, so a button without `formaction` leaves the
  // choice to the form's `action`.
  const element = (attributes: Readonly<Record<string, string>>) => ({
    getAttribute: (name: string) => attributes[name] ?? null,
    querySelector: () => ('password' in attributes ? {} : null),
  });
  const preventDefault = jest.fn();
  const hear = (_type: string, listener: (event: object) => void) =>
    listener({ target: element(given), submitter: element(button), preventDefault });
  // The parameters shadow the globals; the class is there for its prototype, on which the script
  // replaces `submit`.
  new Function('addEventListener', 'HTMLFormElement', KEEP_FORMS)(hear, class {});
  expect(preventDefault).toHaveBeenCalledTimes(expected ? 0 : 1);
});
