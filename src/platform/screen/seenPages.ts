/** Phones have no history of closed pages. */
export const LEADS_BACK_TO_SEEN_PAGES: boolean = false;

export const followReturns = () => {};
export const isSeenAgain = () => false;
export const returnToSeenPage = () => false;
