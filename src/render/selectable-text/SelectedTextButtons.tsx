import type { ReactElement } from 'react';

export type SelectedTextButtonsProps = {
  /** The message in which all of a selection lies, as the menu over it is told. */
  rowAt(selection: Range): string | null;
};

/** Phones offer this in the menu of the selected text. */
export const SelectedTextButtons = (_: SelectedTextButtonsProps): ReactElement | null => null;
