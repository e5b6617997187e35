/*
 * Connects the text field to the chat's state: typed text goes through takeTyped into the chat and
 * comes back as composerText, and the measured content sets composerHeight. That height decides
 * whether the field scrolls. Submitting sends from the chat's state, not from a value held here.
 */
import { useCallback, useEffect } from 'react';
import { useChat } from '@/chat/ChatContext';
import { send } from '@/chat/sending/send';
import { ComposerTextInput } from '@/composer/input/ComposerTextInput';
import {
  COMPOSER_MAX_HEIGHT,
  COMPOSER_MIN_HEIGHT,
  composerHeightForDraft,
} from '@/composer/input/composerHeight';
import { useComposerRemeasure } from '@/composer/input/useComposerRemeasure';
import { useTranslation } from '@/i18n/translation';
import { composerTypingProps, createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import type { TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { takeTyped } from './composerText';

const FOCUS_AFTER_MS = 350;

/** The only view that is drawn at a keystroke. */
export function ComposerInput() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const text = chat.composerText.use((one) => one);
  const height = chat.composerHeight.use((one) => one);
  const { maxHeight, noteTyped } = useComposerRemeasure(text);
  const asksForFocus = chat.parameters.use(({ focus }) => focus === '1');
  // Kept stable, because React calls a changed ref callback with null and then with the input
  // again, which would happen at every keystroke.
  const setInput = useCallback(
    (input: TextInputHandle | null) => {
      chat.composerInputRef = input;
    },
    [chat],
  );

  // Clearing the parameter makes this effect run again, so focus is asked for only once. A cleanup
  // that stopped the timer would run at that same moment and cancel the focus, hence there is
  // none.
  useEffect(() => {
    if (!asksForFocus) return;
    chat.surroundings.setParameters({ focus: '' });
    setTimeout(() => chat.composerInputRef?.focus(), FOCUS_AFTER_MS);
  }, [chat, asksForFocus]);

  return (
    <ComposerTextInput
      {...composerTypingProps}
      ref={setInput}
      value={text}
      onChangeText={(typed) => {
        noteTyped(typed);
        takeTyped(chat, typed);
      }}
      onContentHeight={(content) => chat.composerHeight.set(composerHeightForDraft(text, content))}
      onSubmit={() => void send(chat)}
      placeholder={t('chat.inputPlaceholder')}
      placeholderTextColor={colors.textFaint}
      accessibilityLabel={t('chat.inputPlaceholder')}
      scrollEnabled={height >= COMPOSER_MAX_HEIGHT}
      style={[createChatLayoutStyles(colors).assistantInput, { minHeight: COMPOSER_MIN_HEIGHT, maxHeight }]}
    />
  );
}
