import { AbortController as PhoneController, AbortSignal as PhoneSignal } from 'abort-controller';
import { speakTurkish, takeNewIntlParts, takeUnlistedLocales } from './missingOnPhones';

// Removes what phones lack, so that code which needs it fails here, too.

const { AbortController: NodeController, fetch: nodeFetch } = globalThis;

/** Node's fetch accepts only Node's own signals. */
function nodeSignal(signal: AbortSignal): AbortSignal {
  const source = new NodeController();
  if (signal.aborted) source.abort();
  else signal.addEventListener('abort', () => source.abort(), { once: true });
  return source.signal;
}

/** On phones an aborted request fails like any other: its error isn't called AbortError. */
const phoneFetch: typeof fetch = (input, { signal, ...options } = {}) =>
  nodeFetch(input, { ...options, signal: signal && nodeSignal(signal) }).catch((error: unknown) => {
    const why = error instanceof Error && error.cause ? ` (${error.cause})` : '';
    throw new Error(`fetch failed: ${error}${why}`);
  });

// React Native's AbortController has no reasons, `throwIfAborted` or static signals.
Object.assign(globalThis, { AbortController: PhoneController, AbortSignal: PhoneSignal, fetch: phoneFetch });

takeNewIntlParts(globalThis);
takeUnlistedLocales(globalThis);
speakTurkish(globalThis);
