/**
 * Browsers hold the pointer for games in which one looks around. As soon as such a page lets go, it lies where it was
 * before: a stranger's would do so over a button of the app, just as somebody presses. So there it is only hidden, for as
 * long as it is on the page, which learns how it moves.
 */
export const HIDDEN_POINTER = `<script>{
  const hiding = document.createElement('style');
  hiding.textContent = '* { cursor: none !important }';
  let holder = null;
  const hold = (element) => {
    holder = element;
    if (holder) document.documentElement.append(hiding);
    else hiding.remove();
    setTimeout(() => document.dispatchEvent(new Event('pointerlockchange', { bubbles: true })));
  };
  Element.prototype.requestPointerLock = async function () { hold(this); };
  Document.prototype.exitPointerLock = () => holder && hold(null);
  Object.defineProperty(Document.prototype, 'pointerLockElement', { configurable: true, get: () => holder });
  addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || !holder) return;
    // It ends the game first, then the page.
    event.preventDefault();
    event.stopImmediatePropagation();
    hold(null);
  }, true);
}</script>`;
