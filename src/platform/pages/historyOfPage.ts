import { ENDS } from './keptStorage';

/** Under this name, the history of a page that begins anew waits in its session. */
const HISTORY = 'duriv:history';

/** An event: how many steps there are on the way back within the page. */
export const MOVES = 'duriv:moves';

/**
 * Within a script that comes before those of a page: gives it an address and a history of its own. Browsers let no page in
 * such a frame change its address, and keep in their history where it went when it is gone: Back would do nothing then.
 */
export const HISTORY_OF_PAGE = `
  const { baseURI } = document;
  const { URL, URLSearchParams } = window;
  const frame = 'about:srcdoc';
  const begunAt = (address) => [[{ state: null, address, scroll: [0, 0] }], 0];
  const kept = JSON.parse(sessionStorage.getItem('${HISTORY}'));
  sessionStorage.removeItem('${HISTORY}');
  const leave = history.back.bind(history);
  const keep = history.replaceState.bind(history);
  // A file has no address that leads anywhere, but its page may add something to it.
  let [entries, at] = kept || begunAt(baseURI.startsWith('about:') ? 'file:///index.html' : baseURI);
  const moveTo = (place) => {
    at = place;
    dispatchEvent(new CustomEvent('${MOVES}', { detail: at }));
  };
  moveTo(at);
  let isMoving = false;
  keep(entries[at].state, '', frame + new URL(entries[at].address).hash);
  const here = () => Object.assign(new URL(entries[at].address), { hash: location.hash });
  // Some scripts have got hold of the address of the frame, and make those of their views from it.
  const ofPage = (address) => {
    const text = String(address);
    return text.startsWith(frame) ? here().href.split('#')[0] + text.slice(frame.length) : address;
  };
  const enter = (steps, state, address) => {
    moveTo(at + steps);
    entries.splice(at, steps ? entries.length : 1, { state, address, scroll: [scrollX, scrollY] });
  };
  for (const [name, steps] of [['replaceState', 0], ['pushState', 1]])
    history[name] = (state, _, address) => {
      const next = new URL(address == null ? here() : ofPage(address), here());
      keep(state, '', frame + next.hash);
      enter(steps, history.state, next.href);
    };
  const jump = (place) => location.replace(frame + (place || '#'));
  addEventListener('scroll', () => { entries[at].scroll = [scrollX, scrollY]; });
  addEventListener('popstate', (event) => {
    if (isMoving) event.stopImmediatePropagation();
    else if (event.isTrusted && here().href !== entries[at].address) enter(1, history.state, here().href);
  }, true);
  history.go = (steps = 0) => {
    setTimeout(() => {
      if (!steps) return begin(here().href);
      const next = entries[at + steps];
      if (!next) return steps < 0 && leave();
      moveTo(at + steps);
      const { hash } = new URL(next.address);
      const { scroll } = next;
      isMoving = true;
      if (hash !== location.hash) jump(hash);
      isMoving = false;
      keep(next.state, '', frame + hash);
      dispatchEvent(new PopStateEvent('popstate', { state: next.state }));
      if (history.scrollRestoration === 'auto') scrollTo(...scroll);
    });
  };
  history.back = () => history.go(-1);
  history.forward = () => history.go(1);
  const begin = (address) => {
    // Going back from another address would show its page, not the one of that view.
    const kept = address === entries[at].address ? [entries, at] : begunAt(address);
    sessionStorage.setItem('${HISTORY}', JSON.stringify(kept));
    dispatchEvent(new Event('${ENDS}'));
    location.reload();
  };
  // Pages take their address apart in these.
  window.URL = class extends URL {
    constructor(address, base) {
      super(ofPage(address), ofPage(base));
    }
  };
  window.URLSearchParams = class extends URLSearchParams {
    constructor(fields) {
      super(fields === '' ? here().search : fields);
    }
  };`;
