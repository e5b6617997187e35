import { addPageStyles } from '@/render/addPageStyles';
import type { MarkdownStyles } from '@/render/markdown/markdownStyles';
import { markdownSheet } from './markdownSheet';

const classes = new WeakMap<MarkdownStyles, string>();
const sheets = new Map<string, string>();

/** The CSS class for these styles. Its rules are added to the page when they are first used. */
export function markdownClass(styles: MarkdownStyles): string {
  const known = classes.get(styles);
  if (known) return known;
  const key = JSON.stringify(styles);
  const name = sheets.get(key) ?? `markdown-${sheets.size}`;
  classes.set(styles, name);
  if (sheets.has(key)) return name;
  sheets.set(key, name);
  addPageStyles(markdownSheet(styles, name));
  return name;
}
