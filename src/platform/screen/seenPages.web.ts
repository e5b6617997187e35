/** A browser has a history. */
export const LEADS_BACK_TO_SEEN_PAGES: boolean = true;
