/** What is on screen about updates. Each part sets its own flag, and waits while another flag is set. */
export const updateSheets = {
  /** The offer of a newer build. */
  prompt: false,
  whatsNew: false,
  /** The pill that says that the app was updated. */
  notice: false,
  /** A full-screen page: a required update, or the restart into a new version. */
  screen: false,
};

/** While an update is shown, nothing else may ask for attention. */
export const updateIsShown = () => updateSheets.prompt || updateSheets.notice || updateSheets.screen;

export const othersShown = (own: keyof typeof updateSheets): boolean =>
  Object.entries(updateSheets).some(([name, isShown]) => isShown && name !== own);
