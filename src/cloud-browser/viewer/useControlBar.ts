import type { ComputerPageAction, ComputerPageStatus } from '@/computers/page-chrome/ActionCapsule';
import { useTranslation } from '@/i18n/translation';
import { siteHost } from '../siteHost';
import type { BrowserSession } from './browserSession';
import { derivePage, pageAction, pageStatus } from './pageState';

type ControlBar = { host: string; status: ComputerPageStatus; action: ComputerPageAction | null };

/** What the header shows: status, host, and the buttons for control and keyboard. */
export function useControlBar({ state, input, takeOver, handBack }: BrowserSession): ControlBar {
  const { t } = useTranslation();
  const host = state.use(({ page }) => siteHost(page.url));
  const tone = state.use((now) => pageStatus(now).tone);
  const label = state.use((now) => pageStatus(now).label);
  const kind = state.use(pageAction);
  const isTyping = state.use((now) => now.isTyping);
  const canType = state.use((now) => derivePage(now).canSend && !now.context.isKeyboardTaken);
  const showsKeyboardButton = state.use((now) => now.context.isLandscape && derivePage(now).inControl);
  const status = { tone, label: t(label) };
  if (!kind) return { host, status, action: null };
  const keyboard =
    showsKeyboardButton && (canType || isTyping)
      ? { open: isTyping, disabled: false, onPress: isTyping ? input.closeTyping : input.openTyping }
      : undefined;
  const onPress = kind === 'handBack' ? handBack : takeOver;
  return { host, status, action: { kind, disabled: false, onPress, keyboard } };
}
