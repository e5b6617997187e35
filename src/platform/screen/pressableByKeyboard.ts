/** Props for controls that browsers don't press by keyboard. Phones need none. */
export const pressableByKeyboard: object = {};
