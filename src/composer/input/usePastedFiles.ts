import type { RefObject } from 'react';
import type { FileReceiver } from './receiveFiles';

/** On phones, only text can be pasted. */
export const usePastedFiles = (_field: RefObject<unknown>, _receiver: FileReceiver) => {};
