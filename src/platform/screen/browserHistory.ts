export const HAS_BROWSER_HISTORY: boolean = false;

/** Only browsers can go back to pages from before a reload. Returns false if there is no such page. */
export const goBackBeforeReload = () => false;
