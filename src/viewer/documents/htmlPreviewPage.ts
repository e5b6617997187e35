import { HTML_FIT_SCRIPT } from './htmlFitScript';

const policyOf = (directives: Readonly<Record<string, string>>) => {
  const text = Object.entries(directives).map(([name, sources]) => `${name} ${sources}`);
  return `<meta http-equiv="Content-Security-Policy" content="${text.join('; ')}">`;
};

/** A document may fetch what it shows, and nothing else: it can't tell anybody what it has seen. */
export const HTML_PREVIEW_POLICY = policyOf({
  'default-src': "'none'",
  'script-src': "'unsafe-inline' 'unsafe-eval' https:",
  'style-src': "'unsafe-inline' https:",
  'img-src': 'https: data: blob:',
  'font-src': 'https: data:',
  'media-src': 'https: data: blob:',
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

export const htmlPreviewPage = (document: string): string =>
  `<!doctype html>${HTML_PREVIEW_POLICY}${document}${HTML_FIT_SCRIPT}`;
