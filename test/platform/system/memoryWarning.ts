/*
 * Lets tests raise a memory warning for whoever has subscribed.
 */
import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/system/memoryWarning';

const warnings = createEvent();

export const onMemoryWarning: typeof Device.onMemoryWarning = warnings.subscribe;
export const warnOfMemory = warnings.emit;
