// The library declares its kinds of tokens as a const enum, which our compiler can't read.
export const OPENS: readonly number[] = [1, 3];
export const CLOSES: readonly number[] = [2, 4];
export const COMMA = 5;
export const COLON = 6;
export const STRING = 10;
export const END = 17;
