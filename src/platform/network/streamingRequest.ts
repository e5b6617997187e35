import { fetch } from 'expo/fetch';
import { openStream, type StreamingAnswer, type StreamingRequest } from './streamedText';

export type { StreamingAnswer };

// React Native's own fetch gives the body only once it is complete.
export const streamingRequest = (options: StreamingRequest): Promise<StreamingAnswer> =>
  openStream(fetch, options);
