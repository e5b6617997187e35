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

const TELL_MISSING = `<script>
// No policy holds it back from calling others.
delete window.RTCPeerConnection;
delete window.webkitRTCPeerConnection;
document.addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) => {
  if (!/^(script|style|img|font|media)/.test(effectiveDirective) || !/^https:/.test(blockedURI)) return;
  if (window.ReactNativeWebView) ReactNativeWebView.postMessage('${MISSES_PARTS}');
  else parent.parent.postMessage('${MISSES_PARTS}', '*');
});
</script>`;

/** A document as a page. It fetches nothing from elsewhere unless the user wants that. */
export const htmlPreviewPage = (document: string, withOtherSites = false): string =>
  `<!doctype html>${htmlPolicy(withOtherSites ? ' https:' : '')}${TELL_MISSING}${document}${HTML_FIT_SCRIPT}`;
