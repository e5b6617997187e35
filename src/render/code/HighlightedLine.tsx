import { memo } from 'react';
import { Text } from '@/ui/text/Text';
import type { CodeLine } from './highlightCode';
import type { HighlightColours } from './highlightColours';

export type HighlightedLineProps = { line: CodeLine; colours: HighlightColours };

export const HighlightedLine = memo(({ line, colours }: HighlightedLineProps) =>
  line.map(({ role, text }, index) =>
    role === 'plain' ? (
      text
    ) : (
      <Text key={String(index)} style={{ color: colours[role] }}>
        {text}
      </Text>
    ),
  ),
);
