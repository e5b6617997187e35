import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ pause(ms: number): Promise<void> }>('Connections');

/** Android pauses the scripts' timers in the background, so a native timer calls `wake`. */
export function wakeInBackground(ms: number, wake: () => void) {
  native?.pause(ms).then(wake, () => {});
}
