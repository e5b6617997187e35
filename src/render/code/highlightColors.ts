/*
 * Pairs each code role with a text colour for a light and a dark theme, and gives the colours of
 * the block around the code. The palettes are records over `CodeRole`, so a new role doesn't
 * compile until both have a colour for it.
 */
import type { CodeRole } from './highlightCode';

export type HighlightColors = Readonly<Record<CodeRole, string>>;

export const lightCode: HighlightColors = {
  keyword: '#0000FF',
  string: '#A31515',
  comment: '#008000',
  number: '#098658',
  plain: '#1F1F1F',
};

export const darkCode: HighlightColors = {
  keyword: '#569CD6',
  string: '#CE9178',
  comment: '#6A9955',
  number: '#B5CEA8',
  plain: '#D4D4D4',
};

export const blockColors = {
  light: { body: '#F9F9F9', header: '#ECECEC', label: '#5D5D5D', border: '#E0E0E2', failed: '#E5484D' },
  dark: {
    body: '#0D0D0D',
    header: '#2A2A2A',
    label: '#B4B4B4',
    border: 'rgba(255,255,255,0.12)',
    failed: '#E5484D',
  },
} as const;
