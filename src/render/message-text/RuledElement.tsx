import { memo } from 'react';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import type { ElementRules } from './markdownDrawing';

export const RuledElement = memo(
  ({ element, rules }: { element: MarkdownElement; rules: ElementRules }) =>
    rules[element.type]?.(element) ?? null,
);
