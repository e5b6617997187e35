import { AbortController as PhoneController, AbortSignal as PhoneSignal } from 'abort-controller';
import { speakTurkish, takeNewIntlParts, takeUnlistedLocales } from './missingOnPhones';

// Phones lack some of what Node has: what uses it works here, and fails there.

const { AbortController: NodeController, fetch: nodeFetch } = globalThis;

/** Node fetches with signals of its own only. */
function nodeSignal(signal: AbortSignal): AbortSignal {
  const source = new NodeController();
  if (signal.aborted) source.abort();
  else signal.addEventListener('abort', () => source.abort(), { once: true });
  return source.signal;
}

/** On phones a call that is given up fails like any other: its error has no name of its own. */
const phoneFetch: typeof fetch = (input, { signal, ...options } = {}) =>
  nodeFetch(input, { ...options, signal: signal && nodeSignal(signal) }).catch((error: unknown) => {
    const why = error instanceof Error && error.cause ? ` (${error.cause})` : '';
    throw new Error(`fetch failed: ${error}${why}`);
  });

// React Native's own: no reason, nothing that throws by itself, no ready-made signals.
Object.assign(globalThis, { AbortController: PhoneController, AbortSignal: PhoneSignal, fetch: phoneFetch });

takeNewIntlParts(globalThis);
takeUnlistedLocales(globalThis);
speakTurkish(globalThis);
