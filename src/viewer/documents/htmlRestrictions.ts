/**
 * What an HTML file may do: run scripts, and load scripts, styles and media over https. It may not send other
 * requests, submit forms or contain other pages. `AttachmentHtml` also keeps it from opening links.
 */
export const HTML_PREVIEW_POLICY = `<meta http-equiv="Content-Security-Policy" content="${[
  "default-src 'none'",
  "script-src 'unsafe-inline' 'unsafe-eval' https:",
  "style-src 'unsafe-inline' https:",
  'img-src https: data: blob:',
  'font-src https: data:',
  'media-src https: data: blob:',
  "connect-src 'none'",
  "frame-src 'none'",
  "object-src 'none'",
  'base-uri about:',
  "form-action 'none'",
].join('; ')}">`;
