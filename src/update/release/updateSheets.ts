/** What is on screen about updates. Each part sets its own flag, and waits while another flag is set. */
export const updateSheets = {
  prompt: false,
  whatsNew: false,
  notice: false,
  /** A full-screen page: a required update, or the restart into a new version. */
  screen: false,
};

export const updateIsShown = () => updateSheets.prompt || updateSheets.notice || updateSheets.screen;

export const isOtherUpdateShown = (exceptName: keyof typeof updateSheets): boolean =>
  Object.entries(updateSheets).some(([name, isShown]) => isShown && name !== exceptName);
