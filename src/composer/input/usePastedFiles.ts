import type { RefObject } from 'react';
import type { FileTaker } from './givenFiles';

/** Phones paste texts only. */
export const usePastedFiles = (_field: RefObject<unknown>, _taker: FileTaker) => {};
