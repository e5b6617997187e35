import { memo } from 'react';
import type { HighlightedLineProps } from './HighlightedLine';

/** Plain spans: a page of code has thousands of them. */
export const HighlightedLine = memo(({ line, colours }: HighlightedLineProps) =>
  line.map(({ role, text }, place) =>
    role === 'plain' ? (
      text
    ) : (
      <span key={String(place)} style={{ color: colours[role] }}>
        {text}
      </span>
    ),
  ),
);
