import { memo } from 'react';
import { addPageStyles } from '../addPageStyles';
import type { HighlightedLineProps } from './HighlightedLine';
import { darkCode, type HighlightColours, lightCode } from './highlightColours';

const classOf = (colours: HighlightColours) => (colours === lightCode ? 'light-code' : 'dark-code');

// CSS classes instead of inline styles, because a page of code has thousands of coloured pieces.
addPageStyles(
  [lightCode, darkCode]
    .flatMap((colours) =>
      Object.entries(colours).map(([role, colour]) => `.${classOf(colours)}-${role} { color: ${colour} }`),
    )
    .join('\n'),
);

export const HighlightedLine = memo(({ line, colours }: HighlightedLineProps) =>
  line.map(({ role, text }, index) =>
    role === 'plain' ? (
      text
    ) : (
      <span key={String(index)} className={`${classOf(colours)}-${role}`}>
        {text}
      </span>
    ),
  ),
);
