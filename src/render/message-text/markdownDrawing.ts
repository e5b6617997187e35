import { createContext, type ReactNode, use } from 'react';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import type { MarkdownStyles } from '@/render/markdown/markdownStyles';
import type { ChipLookup } from './selectionMarkdown';

/** Draws pictures, code or another kind of element that holds no others, in place of the usual way. */
export type ElementRule = (element: MarkdownElement) => ReactNode;
export type ElementRules = Readonly<Record<string, ElementRule>>;

export type MarkdownDrawing = {
  styles: MarkdownStyles;
  rules: ElementRules;
  selectable: boolean;
  onLinkPress: (target: string) => void;
};

const DrawingContext = createContext<MarkdownDrawing | null>(null);
export const DrawingProvider = DrawingContext.Provider;

export function useMarkdownDrawing(): MarkdownDrawing {
  const drawing = use(DrawingContext);
  if (!drawing) throw new Error('Markdown elements are drawn inside a MarkdownBody');
  return drawing;
}

/** Apart from the rest: when sources arrive, only texts with chips draw anew. */
export const ChipContext = createContext<ChipLookup>(() => []);

export type MarkdownBodyProps = MarkdownDrawing & {
  elements: readonly MarkdownElement[];
  chipsOf: ChipLookup;
};
