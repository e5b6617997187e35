/** A style sheet of another site may never come. */
const STYLES_WITHIN_MS = 3000;

/**
 * A page without an origin may not look into the frames that it makes, though many only fill an empty one. What they write
 * goes into it as a text. To draw a part of themselves as a picture they put a copy into it, and measure that: it lies
 * unseen in the page itself then, apart from its styles. So no frame gets more than before.
 */
export const FILLED_FRAMES = `<script>{
  const { get: windowIn } = Object.getOwnPropertyDescriptor(HTMLIFrameElement.prototype, 'contentWindow');
  const { attachShadow } = Element.prototype;
  const comeIn = (link) => new Promise((resolve) => {
    link.onload = link.onerror = resolve;
    setTimeout(resolve, ${STYLES_WITHIN_MS});
  });
  const fillingOf = (frame) => {
    const place = document.createElement('div');
    const copy = attachShadow.call(place, { mode: 'open' });
    const filling = { shown: '' };
    let text = '';
    const show = () => {
      if (!copy.firstChild) frame.srcdoc = filling.shown = text;
      text = '';
    };
    const write = (...texts) => {
      if (!text) queueMicrotask(show);
      text += texts.join('');
    };
    const showCopy = (page) => {
      for (const { name, value } of frame.attributes) place.setAttribute(name, value);
      Object.assign(place.style, { left: 0, top: 0, width: frame.width + 'px', height: frame.height + 'px' });
      Object.assign(place.style, { visibility: 'visible', opacity: 0, pointerEvents: 'none', contain: 'layout' });
      place.inert = true;
      // A share of what the page around it has would be taken twice.
      page.style.fontSize = getComputedStyle(document.documentElement).fontSize;
      copy.append(page);
      document.documentElement.append(place);
      new MutationObserver((_, watcher) => {
        if (frame.isConnected) return;
        watcher.disconnect();
        place.remove();
      }).observe(frame.parentNode, { childList: true });
      const styles = [...copy.querySelectorAll('link[rel=stylesheet][href]')];
      Promise.all(styles.map(comeIn)).then(() => filling.window.onload?.());
    };
    const inCopy = (name) => (...given) => copy[name](...given);
    filling.window = {
      document: {
        readyState: 'complete',
        fonts: document.fonts,
        get documentElement() { return copy.firstChild; },
        get body() { return copy.querySelector('body'); },
        get images() { return copy.querySelectorAll('img'); },
        getElementById: inCopy('getElementById'),
        querySelector: inCopy('querySelector'),
        querySelectorAll: inCopy('querySelectorAll'),
        getElementsByClassName: (name) => copy.firstChild.getElementsByClassName(name),
        getElementsByTagName: (name) => copy.firstChild.getElementsByTagName(name),
        createElement: (name) => document.createElement(name),
        open() {},
        close() {},
        write,
        writeln: (...texts) => write(...texts, '\\n'),
        adoptNode: (node) => node,
        replaceChild: showCopy,
      },
      scrollTo: (x, y) => Object.assign(place.style, { left: -x + 'px', top: -y + 'px' }),
      postMessage: (...given) => windowIn.call(frame).postMessage(...given),
    };
    return filling;
  };
  const fillings = new WeakMap();
  const windowOf = (frame) => {
    const filling = fillings.get(frame) ?? fillingOf(frame);
    const isOthers = !/^(about:blank)?$/.test(frame.getAttribute('src') ?? '') || frame.srcdoc !== filling.shown;
    if (isOthers || !frame.isConnected) return windowIn.call(frame);
    fillings.set(frame, filling);
    return filling.window;
  };
  Object.defineProperties(HTMLIFrameElement.prototype, {
    contentWindow: { configurable: true, get() { return windowOf(this); } },
    contentDocument: {
      configurable: true,
      get() {
        const inside = windowOf(this);
        return inside === windowIn.call(this) ? null : inside.document;
      },
    },
  });
}</script>`;
