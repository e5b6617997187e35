import { memo } from 'react';
import { addPageStyles } from '../addPageStyles';
import type { HighlightedLineProps } from './HighlightedLine';
import { darkCode, type HighlightColors, lightCode } from './highlightColors';

const classOf = (colors: HighlightColors) => (colors === lightCode ? 'light-code' : 'dark-code');

// CSS classes instead of inline styles, because a page of code has thousands of coloured pieces.
addPageStyles(
  [lightCode, darkCode]
    .flatMap((colors) =>
      Object.entries(colors).map(([role, color]) => `.${classOf(colors)}-${role} { color: ${color} }`),
    )
    .join('\n'),
);

export const HighlightedLine = memo(({ line, colors }: HighlightedLineProps) =>
  line.map(({ role, text }, index) =>
    role === 'plain' ? (
      text
    ) : (
      <span key={String(index)} className={`${classOf(colors)}-${role}`}>
        {text}
      </span>
    ),
  ),
);
