/** A page can't close its own tab: it starts afresh. */
export function quitApp() {
  window.location.replace('/');
}
