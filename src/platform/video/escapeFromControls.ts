/** The browser's own controls keep all keys to themselves: Escape would close nothing once somebody is in there. */
export function escapeFromControls(player: HTMLMediaElement) {
  // Not every browser can tell.
  if (!('CloseWatcher' in window)) return;
  let watcher: CloseWatcher | undefined;
  let wasHeard = false;
  player.addEventListener('keydown', ({ key }) => {
    wasHeard = key === 'Escape';
  });
  player.addEventListener('focus', () => {
    watcher = new CloseWatcher();
    watcher.onclose = () => {
      if (wasHeard) return;
      player.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }));
    };
  });
  player.addEventListener('blur', () => {
    watcher?.destroy();
    wasHeard = false;
  });
}
