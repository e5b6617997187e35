import { memo } from 'react';
import { Text } from '@/ui/text/Text';
import type { CodeLine } from './highlightCode';
import type { HighlightColors } from './highlightColors';

export type HighlightedLineProps = { line: CodeLine; colors: HighlightColors };

export const HighlightedLine = memo(({ line, colors }: HighlightedLineProps) =>
  line.map(({ role, text }, index) =>
    role === 'plain' ? (
      text
    ) : (
      <Text key={String(index)} style={{ color: colors[role] }}>
        {text}
      </Text>
    ),
  ),
);
