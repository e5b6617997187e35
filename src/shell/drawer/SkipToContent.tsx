/*
 * Draws a link that is hidden from sight until it has the keyboard focus, and then appears at the
 * top left. Pressing it moves the focus to the heading of the visible page. It uses the browser's
 * `document`, so it can work only there.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { screenReaderOnly } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

function focusPageHeading() {
  // Covered pages stay in the document, before the visible one.
  const headings = [...document.querySelectorAll<HTMLElement>('main h1')];
  // The last visible heading is taken: if a covered page still counts as visible, its heading
  // comes earlier and loses.
  const heading = headings.findLast((candidate) => candidate.checkVisibility());
  if (!heading) return;
  // A heading can't take the focus by itself; -1 allows it from code without adding a stop for the
  // Tab key.
  heading.tabIndex = -1;
  heading.focus();
}

/** The first stop of the Tab key, so that keyboard users can skip the sidebar. */
export function SkipToContent() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Unfocused, the text is styled for screen readers only but stays in the document, so Tab can
  // reach it.
  const [isFocused, setFocused] = useState(false);
  return (
    <Touchable
      accessibilityRole="link"
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      onPress={focusPageHeading}
      style={[styles.place, isFocused && [styles.shown, { backgroundColor: colors.ink }]]}
    >
      <Text style={isFocused ? [styles.label, { color: colors.onInk }] : screenReaderOnly}>
        {t('common.skipToContent')}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', top: 8, left: 8, zIndex: 1 },
  shown: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderRadius: radius.pill,
  },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
