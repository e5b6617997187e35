import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ silenceOthers(on: boolean): void }>('CallSound');

/** Pauses other apps while recording, because speech recognition would transcribe their sound, too. */
export const silenceOtherApps = (on: boolean): void => native?.silenceOthers(on);
