import { createSignal } from '@/lib/signal';
import type * as Device from '@/platform/memoryWarning';

const warnings = createSignal();

export const onMemoryWarning: typeof Device.onMemoryWarning = warnings.subscribe;
export const warnOfMemory = warnings.emit;
