/**
 * Only what another script has put into the page may run after this. So nothing does in any frame that the page makes:
 * there it could hear keys, and call others, which no policy forbids.
 */
const BEGUN_SCRIPTS_ONLY =
  '<meta http-equiv="Content-Security-Policy" content="script-src \'strict-dynamic\' \'unsafe-eval\'">';

/** Handlers that stand in tags are refused, too: their elements get them as if a script had set them. */
const HEAR_HANDLERS = `
  const heard = new WeakSet();
  const handlerOf = (element, text) => {
    const given = element instanceof SVGElement ? 'evt' : 'event';
    let handler;
    return function (event) {
      handler = handler || Function(
        'with (document) with (this.form ?? {}) with (this) return function (' + given + ') {' + text + '\\n}',
      ).call(this);
      return handler.call(this, event);
    };
  };
  const hear = (element, name) => {
    const text = element.getAttribute(name);
    if (text !== null) heard.add((element[name] = handlerOf(element, text)));
    else if (heard.has(element[name])) element[name] = null;
  };
  const hearAll = (place) => {
    for (const element of [place, ...(place.querySelectorAll?.('*') ?? [])]) {
      if (heard.has(element)) continue;
      if (element.hasAttributes?.()) {
        heard.add(element);
        for (const name of element.getAttributeNames()) if (names.has(name)) hear(element, name);
      }
      if (element.shadowRoot) watch(element.shadowRoot);
    }
  };
  const names = new Set();
  for (const name in document.createElement('body')) if (name.startsWith('on')) names.add(name);
  const follow = (changes) => {
    for (const { target, attributeName, addedNodes } of changes) {
      if (attributeName) hear(target, attributeName);
      addedNodes.forEach(hearAll);
    }
  };
  const watcher = new MutationObserver(follow);
  // Pages press buttons that they have just made, and tell fields of a change.
  for (const [place, name] of [[HTMLElement.prototype, 'click'], [EventTarget.prototype, 'dispatchEvent']]) {
    const act = place[name];
    place[name] = function (...given) {
      follow(watcher.takeRecords());
      return act.apply(this, given);
    };
  }
  const watch = (root) => {
    watcher.observe(root, { childList: true, subtree: true, attributeFilter: [...names] });
    hearAll(root);
  };
  const { attachShadow } = Element.prototype;
  Element.prototype.attachShadow = function (given) {
    const root = attachShadow.call(this, given);
    watch(root);
    return root;
  };
  addEventListener('click', (event) => {
    const link = event.composedPath().find((one) => one.matches?.('a[href]'));
    const [, script] = /^\\s*javascript:(.*)/is.exec(link?.getAttribute('href')) ?? [];
    if (script && !event.defaultPrevented) setTimeout(decodeURIComponent(script));
  });`;

/**
 * Begins the scripts of the page that follows, which the browser refuses. Once all of it was read, it is put together
 * anew, and each script runs at its place, before anything after it is there. What happened meanwhile is told them then.
 */
export const BEGIN_SCRIPTS = `<script>{
  for (const script of document.querySelectorAll('script')) script.remove();
  let isReading = true;
${HEAR_HANDLERS}
  const isScript = ({ localName, type = '', noModule }) =>
    localName === 'script' &&
    !noModule &&
    /^(module|importmap|(text|application)\\/(x-)?(java|ecma)script)?$/i.test(type);
  const isLate = ({ type, src, defer, async }) => !async && (type === 'module' || (src && defer));
  const run = (old) => {
    const script = document.createElement('script');
    for (const { name, value } of old.attributes) script.setAttribute(name, value);
    script.textContent = old.textContent;
    // Of a module whose text stands in the page, nothing else tells when it has run.
    if (old.type === 'module' && !old.src)
      script.src = URL.createObjectURL(new Blob([old.textContent], { type: 'text/javascript' }));
    const end = new Promise((resolve) => {
      if (!script.src || old.async) resolve();
      for (const type of ['load', 'error']) script.addEventListener(type, resolve);
    });
    old.replaceWith(script);
    return end;
  };

  let written = '';
  const late = [];
  // A form with a button called "remove" has no such function of its own: ranges need none.
  const takeOut = (place) => {
    const range = document.createRange();
    range.selectNodeContents(place);
    return [...range.extractContents().childNodes];
  };
  const putBack = async (place, nodes) => {
    for (const node of nodes) {
      const inside = node.querySelector?.('script') ? takeOut(node) : [];
      const end = document.createRange();
      end.selectNodeContents(place);
      end.collapse();
      end.insertNode(node);
      await putBack(node, inside);
      if (!isScript(node)) continue;
      if (isLate(node)) late.push(node);
      else await run(node);
      if (!written) continue;
      const around = document.createElement(place.localName);
      around.innerHTML = written;
      written = '';
      await putBack(place, [...around.childNodes]);
    }
  };
  const missed = [];
  const read = async () => {
    isReading = true;
    Object.defineProperty(document, 'readyState', { configurable: true, value: 'loading' });
    // They have done what they do, and would do it again.
    for (const order of document.querySelectorAll('meta[http-equiv]')) order.remove();
    const all = takeOut(document.documentElement);
    watch(document);
    await putBack(document.documentElement, all);
    for (const script of late.splice(0)) await run(script);
    written = '';
    delete document.readyState;
    isReading = false;
    for (const [place, type] of missed.splice(0))
      place.dispatchEvent(new Event(type, { bubbles: type === 'DOMContentLoaded' }));
  };
  const hold = (event) => {
    const { type, target, currentTarget, isTrusted } = event;
    if (!isReading || !isTrusted || target.localName === 'script') return;
    event.stopImmediatePropagation();
    // That of the window says that it is the document's.
    missed.push([currentTarget === window ? window : target, type]);
    if (type === 'DOMContentLoaded') read();
  };
  for (const type of ['readystatechange', 'DOMContentLoaded', 'load', 'error']) document.addEventListener(type, hold, true);
  for (const type of ['load', 'pageshow']) addEventListener(type, hold, true);

  // The browser's own would make the window forget who listens, and so what keeps keys from the page.
  const renew = () => {
    if (!written) return;
    document.documentElement.innerHTML = written;
    written = '';
    missed.push([document, 'DOMContentLoaded'], [window, 'load']);
    read();
  };
  const write = (...texts) => {
    written += texts.join('');
    if (!isReading) queueMicrotask(renew);
  };
  Object.assign(Document.prototype, {
    open() { return this; },
    close() {},
    write,
    writeln: (...texts) => write(...texts, '\\n'),
  });
}</script>${BEGUN_SCRIPTS_ONLY}`;
