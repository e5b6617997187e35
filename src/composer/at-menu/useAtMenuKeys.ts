import type { TextInputProps } from '@/ui/text/Text';
import type { AtMenuItem } from './atMenu';
import type { OpenAtMenu } from './useAtMenu';

export type AtMenuKeys = {
  /** The item that Enter chooses. */
  activeKey: string | null;
  /** For the input in which the "@" was typed. */
  onKeyPress: TextInputProps['onKeyPress'];
};

const NONE: AtMenuKeys = { activeKey: null, onKeyPress: undefined };

/** The keyboard of a phone has no arrows; there the menu is for the fingers. */
export const useAtMenuKeys = (_open: OpenAtMenu | null, _onSelect: (item: AtMenuItem) => void): AtMenuKeys =>
  NONE;
