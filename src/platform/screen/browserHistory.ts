/** Phones have no history of closed pages. */
export const HAS_BROWSER_HISTORY: boolean = false;

export const goBackBeforeReload = () => false;
