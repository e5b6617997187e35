import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ silenceOthers(on: boolean): void }>('CallSound');

/** Pauses other apps' sound while recording: it would be transcribed together with the user's speech. */
export const silenceOtherApps = (on: boolean): void => native?.silenceOthers(on);
