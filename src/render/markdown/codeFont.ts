/**
 * The font family for code, by its generic name alone.
 */
export const CODE_FONT: string = 'monospace';
