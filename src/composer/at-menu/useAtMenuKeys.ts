import type { TextInputProps } from '@/ui/text/Text';
import type { AtMenuItem } from './atMenu';
import type { OpenAtMenu } from './useAtMenu';

export type AtMenuKeys = {
  activeKey: string | null;
  onKeyPress: TextInputProps['onKeyPress'];
};

const NONE: AtMenuKeys = { activeKey: null, onKeyPress: undefined };

/** Phone keyboards have no arrow keys. */
export const useAtMenuKeys = (_open: OpenAtMenu | null, _onSelect: (item: AtMenuItem) => void): AtMenuKeys =>
  NONE;
