import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ silenceOthers(on: boolean): void }>('CallSound');

/** Music of other apps pauses, and goes on later: it would be written down with what the user says. */
export const silenceOtherApps = (on: boolean): void => native?.silenceOthers(on);
