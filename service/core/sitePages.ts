/*
 * Serves small HTML pages of the web site. Support, terms, privacy and status are put together for
 * each request from words in the reader's language, while the SSH, usage and video call pages are
 * ready-made documents. `sitePage` inserts title and body without escaping, so callers pass only
 * fixed words and markup to it, not text from the request.
 */
import { type Context, Hono } from 'hono';
import { sshEmbedPage } from '../computers/ssh/embedPage';
import { adminUsagePage } from '../operations/embedPage';
import { videoCallPage } from '../voice/videoCallPage';
import type { ApiEnv } from './http';
import { siteWords } from './siteWords';

const LOOKS = {
  light: 'color-scheme: light; color: #0d0d0d; background: #ffffff',
  dark: 'color-scheme: dark; color: #ececec; background: #212121',
};

/** Without a scheme, the page follows the device's dark mode. */
export const sitePage = (title: string, body: string, scheme?: keyof typeof LOOKS) =>
  `<!doctype html><meta name="viewport" content="width=device-width"><title>${title}</title>
<style>
body { font: 16px/1.6 sans-serif; margin: 16px }
:root { ${LOOKS[scheme ?? 'light']} }
${scheme ? '' : `@media (prefers-color-scheme: dark) { :root { ${LOOKS.dark} } }`}
</style><h1>${title}</h1>${body}`;

/** Pages of the product's web site that the app embeds, on both ports. */
export function sitePages() {
  const pages = new Hono<ApiEnv>();
  // `lang` in the address wins over the browser's header. An empty `lang` also wins, since `??`
  // gives way only to a missing one.
  const wordsFor = (c: Context<ApiEnv>) => siteWords(c.req.query('lang') ?? c.req.header('Accept-Language'));
  const mail = (write: string) => `<p>${write} <a href="mailto:support@example.com">support@example.com</a>`;
  pages.get('/support.html', (c) => {
    const { help, write } = wordsFor(c);
    return c.html(sitePage(help, mail(write)));
  });
  // Makes four addresses, from `/terms.html` to `/privacy-cn.html`. The links carry the same
  // ending, so a reader of a `-cn` page, which is Chinese whatever `lang` says, stays in Chinese.
  for (const ending of ['.html', '-cn.html']) {
    const documentWords = (c: Context<ApiEnv>) => (ending === '.html' ? wordsFor(c) : siteWords('zh-CN'));
    pages.get(`/terms${ending}`, (c) => {
      const { terms, aboutTerms, privacy, write } = documentWords(c);
      return c.html(
        sitePage(terms, `<p>${aboutTerms}<p><a href="/privacy${ending}">${privacy}</a>${mail(write)}`),
      );
    });
    pages.get(`/privacy${ending}`, (c) => {
      const { privacy, aboutPrivacy, terms, write } = documentWords(c);
      return c.html(
        sitePage(privacy, `<p>${aboutPrivacy}<p><a href="/terms${ending}">${terms}</a>${mail(write)}`),
      );
    });
  }
  pages.get('/web/ssh-embed', (c) => c.html(sshEmbedPage));
  pages.get('/web/admin-usage-embed', (c) => {
    c.header(
      'Content-Security-Policy',
      "frame-ancestors 'self'; frame-src 'none'; object-src 'none'; connect-src 'none'",
    );
    return c.html(adminUsagePage);
  });
  pages.get('/web/video-call', (c) => {
    // Only the app may embed it.
    c.header('Content-Security-Policy', 'frame-ancestors http://localhost:*');
    return c.html(videoCallPage);
  });
  // A scheme is passed in either case, so this page follows `theme` and not the device: without
  // `theme=dark` it is light.
  pages.get('/web/status', (c) => {
    const { status, works } = wordsFor(c);
    return c.html(sitePage(status, `<p>${works}`, c.req.query('theme') === 'dark' ? 'dark' : 'light'));
  });
  return pages;
}
