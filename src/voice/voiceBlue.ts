/** Marks what sounds or listens, in every palette. */
export const VOICE_BLUE = '#0A84FF';
