import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ pause(ms: number): Promise<void> }>('Connections');

/** Calls `wake` after `ms`, even in the background, where Android pauses the scripts' timers. */
export function wakeInBackground(ms: number, wake: () => void) {
  native?.pause(ms).then(wake, () => {});
}
