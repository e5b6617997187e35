import { config } from '@/config';

const PUBLIC_CHART_SCRIPT = 'https://code.highcharts.com/12.4.0/highcharts.js';
/** The product's own copy: pages load nothing from elsewhere. */
export const HIGHCHARTS_CDN_URL = `${config.webOrigin}/api/apps/highcharts-12.4.0.js`;

const FENCE_LINE = /^\s*(`{3,}|~{3,})\s*(\S*)/;

/** Whether a text holds a finished page, and none that is still being written. */
export function hasClosedHtmlFence(text: string): boolean {
  let open = '';
  let closed = false;
  for (const line of text.split('\n')) {
    const [, marks = '', word = ''] = FENCE_LINE.exec(line) ?? [];
    if (!open && word.toLowerCase() === 'html') open = marks;
    else if (open && !word && marks.startsWith(open)) {
      open = '';
      closed = true;
    }
  }
  return closed && !open;
}

type PreviewState = {
  isHtml: boolean;
  replySettled: boolean;
  fenceClosed: boolean;
  /** The user wants to see the code. */
  userForcedCode: boolean;
};

export const shouldAutoOpenHtmlPreview = (state: PreviewState): boolean =>
  state.isHtml && state.replySettled && state.fenceClosed && !state.userForcedCode;

/** Never: a page that a model wrote is looked at, not run. */
export const allowsHtmlPreviewJavaScript = (_html: string): boolean => false;

export const isSafeStaticPreviewNavigation = (address: string): boolean =>
  address === 'about:blank' || address.startsWith('data:text/html');

const withOwnCharts = (html: string) => html.replaceAll(PUBLIC_CHART_SCRIPT, HIGHCHARTS_CDN_URL);

const SCRIPT_SOURCE = /<script\s[^<>]*?\bsrc\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'<>]+))/gi;

export const usesHighchartsCdn = (html: string): boolean =>
  [...withOwnCharts(html).matchAll(SCRIPT_SOURCE)].some(
    ([, double, single, bare]) => (double ?? single ?? bare)?.trim() === HIGHCHARTS_CDN_URL,
  );

/** The page without these elements and what stands in them. Of one that never ends, only the tag goes. */
function withoutElements(html: string, names: string): string {
  const tags = [...html.matchAll(new RegExp(`<(/?)(?:${names})\\b[^<>]*>`, 'gi'))];
  const lastEnd = tags.findLast(([, slash]) => slash)?.index ?? -1;
  let result = '';
  let from = 0;
  let inside = false;
  for (const { 0: tag, 1: slash, index } of tags) {
    if (!inside) result += html.slice(from, index);
    inside = !slash && (inside || index < lastEnd);
    from = index + tag.length;
  }
  return result + html.slice(from);
}

const VALUE = String.raw`\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+)`;
const LEADING_OUT = new RegExp(
  String.raw`\s(?:on[a-z]+|href)${VALUE}|\ssrc\s*=\s*(?:"\s*javascript:[^"]*"|'\s*javascript:[^']*')`,
  'gi',
);
const DROPPED_TAG =
  /^<(?:base\b|meta\b.*http-equiv\s*=\s*["']?(?:refresh|content-security-policy)\b|input\b.*type\s*=\s*["']?file\b)/is;

const POLICY = [
  ...['default', 'script', 'connect', 'frame', 'object'].map((kind) => `${kind}-src 'none'`),
  ...['form-action', 'base-uri', 'navigate-to'].map((kind) => `${kind} 'none'`),
  "style-src 'unsafe-inline'",
  ...['img', 'font', 'media'].map((kind) => `${kind}-src data:`),
].join('; ');

const BASELINE = `*{box-sizing:border-box}html,body{width:100%;margin:0;padding:0;overflow-x:hidden}
body>:not(script,style,link,meta){width:100%}svg,canvas,img,video,iframe{max-width:100%}img,video,iframe{height:auto}
table,pre{display:block;max-width:100%;overflow-x:auto}body{overflow-wrap:anywhere}`;

/** A page as a still picture of itself. The policy keeps it from running anything; the clean-up only spares it errors. */
export function buildSafeStaticHtmlPreview(html: string): string {
  const still = withoutElements(
    withoutElements(withOwnCharts(html), 'script'),
    'iframe|object|embed',
  ).replace(/<[a-z][^<>]*>/gi, (tag) => (DROPPED_TAG.test(tag) ? '' : tag.replace(LEADING_OUT, '')));
  const [, head = ''] = /<head\b[^<>]*>([\s\S]*?)<\/head\s*>/i.exec(still) ?? [];
  const [, body] = /<body\b[^<>]*>([\s\S]*?)<\/body\s*>/i.exec(still) ?? [];
  const rest = () =>
    withoutElements(still, 'head').replace(/<!doctype[^<>]*>|<\/?(?:html|body)\b[^<>]*>/gi, '');
  return `<!doctype html><html><head><meta http-equiv="Content-Security-Policy" content="${POLICY}"><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=5,user-scalable=yes"><style id="duriv-preview-baseline">${BASELINE}</style>${head}</head><body>${body ?? rest()}</body></html>`;
}

/** Lets so many previews live at a time; others wait for their turn. */
export function createSlotPool(slots: number) {
  const waiting = new Set<() => void>();
  let live = 0;
  return {
    acquire(): boolean {
      if (live >= slots) return false;
      live += 1;
      return true;
    },
    /** Takes a slot whether or not one is free. */
    force() {
      live += 1;
    },
    /** The slot passes to whoever waits longest. */
    release() {
      const [next] = waiting;
      if (!next) {
        live = Math.max(0, live - 1);
        return;
      }
      waiting.delete(next);
      next();
    },
    wait(callback: () => void): () => void {
      waiting.add(callback);
      return () => {
        waiting.delete(callback);
      };
    },
    liveCount: () => live,
  };
}
