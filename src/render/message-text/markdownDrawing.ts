import { createContext, type ReactNode, use } from 'react';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import type { MarkdownStyles } from '@/render/markdown/markdownStyles';
import type { ChipLookup } from './selectionMarkdown';

/** Replaces the usual view of an element without children, such as a picture or code. */
export type ElementRule = (element: MarkdownElement) => ReactNode;
export type ElementRules = Readonly<Record<string, ElementRule>>;

type MarkdownDrawing = {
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

/** Separate from DrawingContext: when cited web pages load, only texts with citation chips re-render. */
export const ChipContext = createContext<ChipLookup>(() => []);

export type MarkdownBodyProps = MarkdownDrawing & {
  elements: readonly MarkdownElement[];
  chipsOf: ChipLookup;
};
