/*
 * Passes input events on only while the line accepts input and the browser is awake, then answers
 * with the state after them and whether they were accepted.
 */
import type { Fields } from '../core/http';
import type { Browsers } from './browsers';
import type { CloudBrowser } from './cloudBrowser';

export function takeInput({ line }: Browsers, browser: CloudBrowser, events: unknown): Fields {
  const accepted = line.acceptsInput && browser.isAwake();
  if (accepted) browser.take(events);
  return { ...browser.state(), accepted };
}
