import { fetch } from 'expo/fetch';
import { openStream, type StreamingAnswer, type StreamingRequest } from './streamedText';

export type { StreamingAnswer };

/** With Brotli, which phones also accept by default, the body arrives only when it is complete. */
const ACCEPTED_ENCODING = { 'Accept-Encoding': 'gzip' };

// Expo's `fetch`; React Native's own returns the body only when it is complete.
export const streamingRequest = ({ headers, ...options }: StreamingRequest): Promise<StreamingAnswer> =>
  openStream(fetch, { ...options, headers: { ...ACCEPTED_ENCODING, ...headers } });
