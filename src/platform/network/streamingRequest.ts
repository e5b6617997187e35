import { fetch } from 'expo/fetch';
import { openStream, type StreamingAnswer, type StreamingRequest } from './streamedText';

export type { StreamingAnswer };

/** Left to itself, a phone asks for Brotli as well, and hands on nothing of that before the end of the answer. */
const ENCODING = { 'Accept-Encoding': 'gzip' };

// React Native's own fetch gives the body only once it is complete.
export const streamingRequest = ({ headers, ...options }: StreamingRequest): Promise<StreamingAnswer> =>
  openStream(fetch, { ...options, headers: { ...ENCODING, ...headers } });
