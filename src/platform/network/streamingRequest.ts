import { fetch } from 'expo/fetch';
import { openStream, type StreamingAnswer, type StreamingRequest } from './streamedText';

export type { StreamingAnswer };

/** By default, phones also accept Brotli, and then deliver the whole body only at its end. */
const ENCODING = { 'Accept-Encoding': 'gzip' };

// Uses Expo's `fetch`, because React Native's delivers the body only when it is complete.
export const streamingRequest = ({ headers, ...options }: StreamingRequest): Promise<StreamingAnswer> =>
  openStream(fetch, { ...options, headers: { ...ENCODING, ...headers } });
