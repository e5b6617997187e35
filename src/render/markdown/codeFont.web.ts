/**
 * Font families for code, tried from left to right.
 */
export const CODE_FONT = 'ui-monospace, SFMono-Regular, Menlo, Consolas, "DejaVu Sans Mono", monospace';
