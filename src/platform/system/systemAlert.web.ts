/*
 * Asks with the browser's `confirm`, which labels its own buttons, so `cancel` and `confirm`
 * aren't used.
 */
import type { SystemQuestion } from './systemAlert';

export const askInSystemAlert = async ({ title, message }: SystemQuestion): Promise<boolean> =>
  window.confirm(`${title}\n\n${message}`);
