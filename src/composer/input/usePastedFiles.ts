import type { RefObject } from 'react';
import type { FileTaker } from './givenFiles';

/** On phones, only text can be pasted. */
export const usePastedFiles = (_field: RefObject<unknown>, _taker: FileTaker) => {};
