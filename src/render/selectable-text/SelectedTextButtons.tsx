import type { ReactElement } from 'react';

export type SelectedTextButtonsProps = {
  /** Id of the message that contains the whole selection; null if it spans several. */
  rowAt(selection: Range): string | null;
};

/** On phones, the menu of the selected text has these items. */
export const SelectedTextButtons = (_: SelectedTextButtonsProps): ReactElement | null => null;
