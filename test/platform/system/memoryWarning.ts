import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/system/memoryWarning';

const warnings = createEvent();

export const onMemoryWarning: typeof Device.onMemoryWarning = warnings.subscribe;
export const warnOfMemory = warnings.emit;

let comesBack = false;
export const isBroughtBack: typeof Device.isBroughtBack = () => comesBack;
export const bringBack = (next: boolean) => {
  comesBack = next;
};
