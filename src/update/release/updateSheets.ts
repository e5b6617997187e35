/** What of the updates is on screen. Whoever wants to show something sets its own, and waits while another is. */
export const updateSheets = {
  /** The offer of a newer build. */
  prompt: false,
  whatsNew: false,
  /** The pill that tells of a finished update. */
  notice: false,
  /** A whole page: the wall, or the way into a new version. */
  screen: false,
};

/** Somebody reads about an update: nothing else may draw attention to itself. */
export const updateIsShown = () => updateSheets.prompt || updateSheets.notice || updateSheets.screen;

export const othersShown = (own: keyof typeof updateSheets): boolean =>
  Object.entries(updateSheets).some(([name, isShown]) => isShown && name !== own);
