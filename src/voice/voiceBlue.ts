export const VOICE_BLUE = '#0A84FF';
/** Dark enough for small white text. */
export const VOICE_BUTTON_BLUE = '#0A70E0';
