/*
 * Sends the request with the browser's own fetch, whose body can be read while it arrives.
 */
import { type StreamingAnswer, type StreamingRequest, streamingAnswer } from './streamedText';

export type { StreamingAnswer };

export const streamingRequest = async ({ url, ...options }: StreamingRequest): Promise<StreamingAnswer> =>
  streamingAnswer(await fetch(url, options));
