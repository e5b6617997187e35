import type { ReactElement } from 'react';

/** Phones offer this in the menu of the selected text. */
export const SelectionAsk = (): ReactElement | null => null;
