import { openStream, type StreamingAnswer, type StreamingRequest } from './streamedText';

export type { StreamingAnswer };

export const streamingRequest = (options: StreamingRequest): Promise<StreamingAnswer> =>
  openStream((url, init) => fetch(url, init), options);
