/** Needed only in browsers; see the `.web` file. */
export const pressableByKeyboard: object = {};
