/** A phone leads back only to pages that are still open. */
export const LEADS_BACK_TO_SEEN_PAGES: boolean = false;

export const followReturns = () => {};
export const isSeenAgain = () => false;
export const returnToSeenPage = () => false;
