import { fetch } from 'expo/fetch';
import { type StreamingAnswer, type StreamingRequest, streamingAnswer } from './streamedText';

export type { StreamingAnswer };

// React Native's own fetch gives the body only once it is complete.
export const streamingRequest = async ({ url, ...options }: StreamingRequest): Promise<StreamingAnswer> =>
  streamingAnswer(await fetch(url, options));
