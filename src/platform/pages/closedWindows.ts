import { GOES_ON, LAST_WORDS } from './keptStorage';

/**
 * Within a strict script that comes before those of a page, and before it hears that it goes: from then on it opens no
 * window above the app, which would seem to ask. `tell(told)` says that this holds.
 */
export const CLOSED_WINDOWS = `
  let isLeaving = false;
  addEventListener('message', ({ source, data }) => {
    if (source !== host.parent || (data !== '${LAST_WORDS}' && data !== '${GOES_ON}')) return;
    isLeaving = data === '${LAST_WORDS}';
    tell({ isLeaving });
  });
  for (const name of ['alert', 'confirm', 'prompt', 'print']) {
    const open = window[name];
    window[name] = (...said) => (isLeaving ? null : open(...said));
  }`;
