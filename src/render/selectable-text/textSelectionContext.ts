import { createContext } from 'react';

type MoreItem = { label: string; onPress: (rowId: string | null) => void };

export type MessageTextSelectionMenu = {
  /** The first button. */
  label: string;
  /** Called when the first button is pressed. */
  onSelect: (selected: string, rowId: string | null) => void;
  /** The other buttons. */
  more?: readonly MoreItem[] | ((rowId: string | null) => readonly MoreItem[] | null);
  /** A new number clears the selection. */
  clearToken?: number;
  /** Called when the user touches or selects text: the transcript then stops following new text. */
  onInteract?: () => void;
};

/** The menu for selected text in a transcript. */
export const MessageTextSelectionContext = createContext<MessageTextSelectionMenu | null>(null);

/** Id of the transcript row that contains the text. */
export const MessageTextSelectionRowContext = createContext<string | null>(null);
