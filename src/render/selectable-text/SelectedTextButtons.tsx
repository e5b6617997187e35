import type { ReactElement } from 'react';

export type SelectedTextButtonsProps = {
  /** Id of the message that contains the whole selection; null if it spans several. */
  rowAt(selection: Range): string | null;
};

/** Renders nothing on phones, where the system's menu for selected text has these items. */
export const SelectedTextButtons = (_: SelectedTextButtonsProps): ReactElement | null => null;
