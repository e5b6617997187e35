export const VOICE_BLUE = '#0A84FF';
