import { addPageStyles } from '@/render/addPageStyles';
import type { MarkdownStyles } from '@/render/markdown/markdownStyles';
import { markdownSheet } from './markdownSheet';

const classes = new WeakMap<MarkdownStyles, string>();
const sheets = new Map<string, string>();

export function markdownClass(styles: MarkdownStyles): string {
  const known = classes.get(styles);
  if (known) return known;
  const look = JSON.stringify(styles);
  const name = sheets.get(look) ?? `markdown-${sheets.size}`;
  classes.set(styles, name);
  if (sheets.has(look)) return name;
  sheets.set(look, name);
  addPageStyles(markdownSheet(styles, name));
  return name;
}
