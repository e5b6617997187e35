import { HTML_FIT_SCRIPT } from './htmlFitScript';

const policyOf = (directives: Readonly<Record<string, string>>) => {
  const text = Object.entries(directives).map(([name, sources]) => `${name} ${sources}`);
  return `<meta http-equiv="Content-Security-Policy" content="${text.join('; ')}">`;
};

/** `sites`: from where a document may fetch what it shows. With any at all, it can tell them what was typed into it. */
const htmlPolicy = (sites: '' | ' https:') =>
  policyOf({
    'default-src': "'none'",
    'script-src': `'unsafe-inline' 'unsafe-eval'${sites}`,
    'style-src': `'unsafe-inline'${sites}`,
    'img-src': `data: blob:${sites}`,
    'font-src': `data:${sites}`,
    'media-src': `data: blob:${sites}`,
    'connect-src': "'none'",
    'frame-src': "'none'",
    'object-src': "'none'",
    'base-uri': "'none'",
    'form-action': "'none'",
  });

/** A table needs nothing from outside. */
export const SHEET_POLICY = policyOf({
  'default-src': "'none'",
  'script-src': "'unsafe-inline'",
  'style-src': "'unsafe-inline'",
  'img-src': 'data:',
  'base-uri': "'none'",
  'form-action': "'none'",
});

/** What a page says when parts of it lie on other sites and were not fetched. */
export const MISSES_PARTS = 'misses parts';

/**
 * No policy holds a page back from calling others directly, and each frame in it could do so anew: frames are taken out
 * before they get to it. The page may replace whatever it can reach, so what is needed here is kept from the beginning.
 */
const CALL_NOBODY = `<script>{
  delete window.RTCPeerConnection;
  delete window.webkitRTCPeerConnection;
  const { apply } = Reflect;
  const { replaceWith, attachShadow } = Element.prototype;
  const { querySelectorAll } = DocumentFragment.prototype;
  const { get: childNodes } = Object.getOwnPropertyDescriptor(Node.prototype, 'childNodes');
  const Watcher = MutationObserver;
  const { observe } = Watcher.prototype;

  const takeOut = (frames) => {
    for (let at = frames.length - 1; at >= 0; at -= 1) apply(replaceWith, frames[at], []);
  };
  // What stands in them is shown in their place.
  const unwrap = (objects) => {
    for (let at = objects.length - 1; at >= 0; at -= 1)
      apply(replaceWith, objects[at], apply(childNodes, objects[at], []));
  };
  const watch = (root, clean) => apply(observe, new Watcher(clean), [root, { childList: true, subtree: true }]);

  // Lists that stay up to date cost nothing in a page that moves a lot.
  const [inner, old, embeds, objects] = ['iframe', 'frame', 'embed', 'object'].map((tag) => document.getElementsByTagName(tag));
  watch(document, () => {
    takeOut(inner);
    takeOut(old);
    takeOut(embeds);
    unwrap(objects);
  });
  Element.prototype.attachShadow = function (options) {
    const root = apply(attachShadow, this, [options]);
    watch(root, () => {
      takeOut(apply(querySelectorAll, root, ['iframe, frame, embed']));
      unwrap(apply(querySelectorAll, root, ['object']));
    });
    return root;
  };
}</script>`;

const TELL_MISSING = `<script>
document.addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) => {
  if (!/^(script|style|img|font|media)/.test(effectiveDirective) || !/^https:/.test(blockedURI)) return;
  if (window.ReactNativeWebView) ReactNativeWebView.postMessage('${MISSES_PARTS}');
  else parent.parent.postMessage('${MISSES_PARTS}', '*');
});
</script>`;

/** The encoding that a document names, when it was read as UTF-8 and isn't. */
export const oldCharsetOf = (document: string): string | undefined =>
  document.includes('\uFFFD') ? /<meta[^>]+charset\s*=\s*["']?\s*([\w-]+)/i.exec(document)?.[1] : undefined;

/** The document in an old encoding: phones know these only inside of pages. */
export const decodedByPage = (base64: string, charset: string): string => `<script>{
  const bytes = Uint8Array.from(atob('${base64}'), (sign) => sign.charCodeAt(0));
  let decoder = new TextDecoder();
  try { decoder = new TextDecoder('${charset}'); } catch {}
  document.write(decoder.decode(bytes));
}</script>`;

/** A document as a page. It fetches nothing from elsewhere unless the user wants that. */
export const htmlPreviewPage = (document: string, withOtherSites = false): string =>
  `<!doctype html>${htmlPolicy(withOtherSites ? ' https:' : '')}${CALL_NOBODY}${TELL_MISSING}${document}${HTML_FIT_SCRIPT}`;
