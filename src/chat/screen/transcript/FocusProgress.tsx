/*
 * Shows a pill with a spinner and a cancel button while a message is being looked for, but only
 * once that takes a while. FocusProgress connects it to the chat; SearchProgress knows nothing of
 * the chat and works for any search that can be stopped.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { stopFocus } from '@/chat/scrolling/focusMessage';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * A search that ends sooner shows nothing, so the pill doesn't flash up.
 */
const SHOW_AFTER_MS = 500;

export function FocusProgress() {
  const chat = useChat();
  return <SearchProgress isSearching={chat.focusing.use()} onStop={() => stopFocus(chat)} />;
}

type SearchProgressProps = { isSearching: boolean; onStop: () => void };

export function SearchProgress({ isSearching, onStop }: SearchProgressProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const [takesLong, setTakesLong] = useState(false);
  // Each search starts its own timer. One that ends after 300 ms clears it before it fires; one
  // that ends after 800 ms has shown the pill, which the reset then hides, so the next search
  // waits again.
  useEffect(() => {
    if (!isSearching) return setTakesLong(false);
    const timer = setTimeout(() => setTakesLong(true), SHOW_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isSearching]);
  if (!takesLong) return null;
  // The strip spans the whole width, but box-none lets touches beside the pill through to what
  // lies below.
  return (
    <View style={styles.top} pointerEvents="box-none">
      <View style={[styles.pill, { backgroundColor: colors.surfaceHi, borderColor: colors.border }]}>
        <Spinner />
        <Text style={[font.label, { color: colors.menuSecondary }]}>{t('common.loading')}</Text>
        <Touchable hitSlop={12} accessibilityLabel={t('common.cancel')} onPress={onStop}>
          <Text style={[font.label, { color: colors.selected }]}>{t('common.cancel')}</Text>
        </Touchable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  top: { position: 'absolute', top: space.sm, left: 0, right: 0, alignItems: 'center' },
  pill: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
  },
});
