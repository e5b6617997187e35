/** When a finger on the panel pushes it back. */
export const PUSH = { left: 12, upOrDown: 14 };
