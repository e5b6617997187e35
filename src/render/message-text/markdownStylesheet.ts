import type { ElementStyle, MarkdownStyles } from '@/render/markdown/markdownStyles';

const TEXT_FACE = '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif';

const SELECTORS: Readonly<Record<string, string>> = {
  body: '&',
  paragraph: '& p, & .p',
  bullet_list: '& ul',
  ordered_list: '& ol',
  link: '& a',
  citation: '& .chip',
  code_inline: '& code',
  code_block: '& .plain-code',
  table: '& .table, & th, & td',
  striped: '& tbody tr:nth-child(even)',
};

const selectorOf = (entry: string) => SELECTORS[entry] ?? `& ${entry.replace(/^heading/, 'h')}`;

// Each selector ends in a single tag or class, so that the browser can skip most rules when a word is added.
const BASE = `
& { min-width: 0; font-family: ${TEXT_FACE}; overflow-wrap: break-word; white-space: pre-wrap; user-select: none; }
&.selectable { user-select: text; }
& p, & blockquote, & h1, & h2, & h3, & h4, & h5, & h6, & .plain-code { margin: 0; padding: 0; }
& p, & .p, & h1, & h2, & h3, & h4, & h5, & h6, & li, & .words { unicode-bidi: plaintext; }
& ul, & ol { margin: 0; padding: 0; padding-inline-start: 1.65em; }
& li { margin-bottom: 4px; padding-inline-start: 2px; }
& blockquote { display: flow-root; border: 0 solid; padding: 8px 12px 0; }
& code { direction: ltr; unicode-bidi: isolate; border-radius: 5px; padding: 2px 5px; font-size: 0.875em; }
& .plain-code { direction: ltr; overflow-x: auto; white-space: pre; border-radius: 8px; padding: 10px; }
& hr { border: 0; }
& a { cursor: pointer; text-underline-offset: 3px; text-decoration-thickness: 1px; }
& .chip { margin: 0 2px; padding: 2px 7px; border-radius: 9px; font-size: 0.75em; vertical-align: 1px; white-space: nowrap; }
& .chip { text-decoration-line: none; user-select: none; }
& .chip::after { content: attr(aria-label); }
& .chip img { width: 12px; height: 12px; margin-inline-end: 4px; border-radius: 3px; vertical-align: -2px; }
& .table { overflow-x: auto; border: 1px solid; border-radius: 8px; margin: 8px 0; }
& table { border-collapse: collapse; width: 100%; overflow-wrap: anywhere; }
& th, & td { padding: 8px 10px; text-align: start; vertical-align: top; border: 0 solid; }
& th + th, & td + td { border-inline-start-width: 1px; }
& td { border-top-width: 1px; }`;

/** These rules come last, because they depend on an element's position and override its own styles. */
const POSITION_RULES = `
& li > ul, & li > ol { margin: 4px 0 0; }
& .left { text-align: left; }
& .center { text-align: center; }
& .right { text-align: right; }
& .task { list-style: none; margin-inline-start: -1.25em; }
& li > div + div { margin-top: 8px; }
& .first { margin-top: 0; }`;

const WITHOUT_UNIT = ['fontWeight', 'opacity'];

const cssValue = (name: string, value: unknown) =>
  typeof value === 'number' && !WITHOUT_UNIT.includes(name) ? `${value}px` : value;

const cssName = (name: string) =>
  name
    // In right-to-left text, the border of a quote is on the right.
    .replace('borderLeft', 'borderInlineStart')
    .replace('Vertical', 'Block')
    .replace('Horizontal', 'Inline')
    .replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

const declarations = (style: ElementStyle) =>
  Object.entries(style)
    .map(([name, value]) => `${cssName(name)}: ${cssValue(name, value)}`)
    .join('; ');

export function markdownStylesheet(styles: MarkdownStyles, className: string): string {
  const elementRules = Object.entries(styles).map(
    ([entry, style]) => `${selectorOf(entry)} { ${declarations(style)} }`,
  );
  return [BASE, ...elementRules, POSITION_RULES].join('\n').replaceAll('&', `.${className}`);
}
