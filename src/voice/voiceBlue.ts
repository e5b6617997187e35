/** The colour of calls and recordings, the same in all themes. */
export const VOICE_BLUE = '#0A84FF';
