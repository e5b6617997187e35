import type { SystemQuestion } from './systemAlert';

/** The browser labels the two buttons itself. */
export const askInSystemAlert = async ({ title, message }: SystemQuestion): Promise<boolean> =>
  window.confirm(`${title}\n\n${message}`);
