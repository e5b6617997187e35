/**
 * Both functions answer with a copy of these fields, so asking never changes them.
 */
export const microphone = { granted: true, askable: true };

export const readMicrophoneAccess = async () => ({ ...microphone });
export const requestMicrophoneAccess = async () => ({ ...microphone });
