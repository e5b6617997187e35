import { requireOptionalNativeModule } from 'expo';

/** Our own, in `modules/`. */
const native = requireOptionalNativeModule<{ pause(ms: number): Promise<void> }>('Connections');

/** Beside a timer: behind other apps Android holds those of the scripts until the user is back. */
export function wakeBehind(ms: number, wake: () => void) {
  native?.pause(ms).then(wake, () => {});
}
