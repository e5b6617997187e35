import { memoize } from '@/lib/memoize';
import { addPageStyles } from '@/render/addPageStyles';
import type { MarkdownStyles } from '@/render/markdown/markdownStyles';
import { markdownStylesheet } from './markdownStylesheet';

/** Equal styles share a class. The keys are the styles as JSON. */
const classes = new Map<string, string>();

/** The CSS class for these styles. Its rules are added to the page when they are first used. */
export const markdownClass = memoize((styles: MarkdownStyles): string => {
  const key = JSON.stringify(styles);
  const known = classes.get(key);
  if (known) return known;
  const name = `markdown-${classes.size}`;
  classes.set(key, name);
  addPageStyles(markdownStylesheet(styles, name));
  return name;
});
