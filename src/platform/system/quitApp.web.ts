/** A page can't close its own tab, so it returns to the start page. */
export function quitApp() {
  window.location.replace('/');
}
