import { Hono } from 'hono';
import { sshEmbedPage } from '../computers/ssh/embedPage';
import { adminUsagePage } from '../operations/embedPage';
import { videoCallPage } from '../voice/videoCallPage';
import type { ApiEnv } from './http';

const page = (title: string, body: string, style = '') =>
  `<!doctype html><meta name="viewport" content="width=device-width"><title>${title}</title>
<style>body { font: 16px/1.6 sans-serif; margin: 16px; ${style} }</style><h1>${title}</h1>${body}`;

const MAIL = '<p>Write to <a href="mailto:support@example.com">support@example.com</a>.';
const terms = (ending: string) =>
  `<p>These are the terms of the local service. See also the <a href="/privacy${ending}">Privacy Policy</a>.${MAIL}`;
const privacy = (ending: string) =>
  `<p>Nothing leaves this machine. See also the <a href="/terms${ending}">Terms of Service</a>.${MAIL}`;

/** Pages of the product's web site that the app shows, at both origins. */
export function sitePages() {
  const pages = new Hono<ApiEnv>();
  pages.get('/support.html', (c) => c.html(page('Help', MAIL)));
  for (const ending of ['.html', '-cn.html']) {
    pages.get(`/terms${ending}`, (c) => c.html(page('Terms of Service', terms(ending))));
    pages.get(`/privacy${ending}`, (c) => c.html(page('Privacy Policy', privacy(ending))));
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
    // In a browser only the app itself shows it.
    c.header('Content-Security-Policy', "frame-ancestors 'self'");
    return c.html(videoCallPage);
  });
  pages.get('/web/status', (c) => {
    const dark = c.req.query('theme') === 'dark';
    return c.html(
      page('Service status', '<p>All systems work.', dark ? 'color: #ececec; background: #212121' : ''),
    );
  });
  return pages;
}
