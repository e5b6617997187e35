import type { ComputerPageAction, ComputerPageStatus } from '@/computers/page-chrome/ActionCapsule';
import { useTranslation } from '@/i18n/translation';
import type { BrowserSession } from './browserSession';
import { pageAction, pageStatus, readPage } from './pageState';

type ControlBar = { status: ComputerPageStatus; action: ComputerPageAction | null };

/** Who controls the page, and what the user can do about it. */
export function useControlBar({ state, input, takeOver, handBack }: BrowserSession): ControlBar {
  const { t } = useTranslation();
  const tone = state.use((now) => pageStatus(now).tone);
  const label = state.use((now) => pageStatus(now).label);
  const kind = state.use(pageAction);
  const isTyping = state.use((now) => now.isTyping);
  const canType = state.use((now) => readPage(now).canSend && !now.around.isKeyboardTaken);
  const hasKeyboard = state.use((now) => now.around.isLandscape && readPage(now).inControl);
  const status = { tone, label: t(label) };
  if (!kind) return { status, action: null };
  const keyboardButton = hasKeyboard &&
    (canType || isTyping) && {
      keyboard: {
        open: isTyping,
        disabled: false,
        onPress: isTyping ? input.closeTyping : input.openTyping,
      },
    };
  const onPress = kind === 'handBack' ? handBack : takeOver;
  return { status, action: { kind, disabled: false, onPress, ...keyboardButton } };
}
