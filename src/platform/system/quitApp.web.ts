/** A page can't close its own tab. */
export function quitApp() {
  window.location.replace('/');
}
