export const pressableByKeyboard: object = {};
