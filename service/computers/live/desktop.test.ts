/*
 * Types markup, control characters and a lone surrogate, and expects a JPEG of plausible size all
 * the same.
 */
import { createDesktop } from './desktop';
import { FIELD } from './desktopLayout';

test('whatever is typed can be drawn', async () => {
  const desktop = createDesktop();
  // Without this click the field has no focus and type() would drop the text.
  desktop.click({ x: FIELD.x + 1, y: FIELD.y + 1 });
  desktop.type('<b>&\uffff\ufffe\0\ud800');
  expect((await desktop.picture.jpeg()).length).toBeGreaterThan(1000);
});
