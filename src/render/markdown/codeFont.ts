/** The system's own face for code. */
export const CODE_FONT: string = 'monospace';
