import { createContext } from 'react';

type MoreItem = { label: string; onPress: (rowId: string | null) => void };

export type MessageTextSelectionMenu = {
  label: string;
  onSelect: (selected: string, rowId: string | null) => void;
  more?: readonly MoreItem[] | ((rowId: string | null) => readonly MoreItem[] | null);
  /** A new number clears the selection. */
  clearToken?: number;
  onInteract?: () => void;
};

export const MessageTextSelectionContext = createContext<MessageTextSelectionMenu | null>(null);

export const MessageTextSelectionRowContext = createContext<string | null>(null);
