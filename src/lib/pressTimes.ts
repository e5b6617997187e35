/** The second tap of a double one comes no later after the first. */
export const DOUBLE_TAP_MS = 300;

/** What is pressed so soon after something came up was meant for what stood there before. */
export const UNREAD_MS = 500;

/** So long before it arrives, a finger sets out: nobody changes any more where it goes. */
export const AIMED_MS = 200;
