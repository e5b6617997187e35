import { memo } from 'react';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import type { ElementRules } from './markdownDrawing';

/** Drawn by the rule for its type. Memoized, because unchanged elements stay the same while a reply grows. */
export const RuledElement = memo(
  ({ element, rules }: { element: MarkdownElement; rules: ElementRules }) =>
    rules[element.type]?.(element) ?? null,
);
