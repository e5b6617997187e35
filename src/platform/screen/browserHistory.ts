export const HAS_BROWSER_HISTORY: boolean = false;

export const goBackBeforeReload = () => false;
