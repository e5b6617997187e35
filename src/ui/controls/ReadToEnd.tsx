import { useRef } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { Touchable } from './Touchable';

/** Less than a line of text. */
const MARGIN = 8;
/** A line that the lower edge cuts. */
const CUT = 28;

export type ReadToEndProps = ScrollViewProps & {
  isRead: boolean;
  onRead: (isRead: boolean) => void;
};

/** Scrolls what people decide on, and tells whether its end was on screen. */
export function ReadToEnd({ isRead, onRead, style, children, ...props }: ReadToEndProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const cut = CUT * useFontFactor();
  const view = useRef<ScrollView>(null);
  /** Not a number: not measured yet. */
  const known = useRef({ top: 0, height: Number.NaN, whole: Number.NaN, seen: 0 });

  const look = (news: { top?: number; height?: number; whole?: number }) => {
    const before = known.current;
    const now = { ...before, ...news };
    known.current = now;
    // After a turn of the phone lines break elsewhere, and fewer fit: what was seen has moved.
    if (now.height !== before.height || now.whole !== before.whole) now.seen = 0;
    if (Number.isNaN(now.height + now.whole)) return;
    now.seen = Math.max(now.seen, now.top + now.height);
    // Said each time: two news may come before the view is drawn again.
    onRead(now.seen >= now.whole - MARGIN);
  };
  /** Its place stays when it goes: answers at the end of the text must not move under the finger. */
  const hadButton = useRef(false);
  if (!isRead) hadButton.current = true;
  /** Nothing is passed over: what lies in the middle is agreed to as well. */
  const readOn = () => {
    const { top, height } = known.current;
    view.current?.scrollTo({ y: top + Math.max(height - cut, height / 2), animated: true });
  };
  return (
    <View style={style}>
      <ScrollView
        {...props}
        ref={view}
        style={styles.scroll}
        scrollEventThrottle={16}
        onLayout={({ nativeEvent }) => look({ height: nativeEvent.layout.height })}
        onContentSizeChange={(_, whole) => look({ whole })}
        onScroll={({ nativeEvent }) => look({ top: nativeEvent.contentOffset.y })}
      >
        {children}
      </ScrollView>
      {hadButton.current && (
        <View style={styles.foot}>
          {!isRead && (
            <Touchable
              hitSlop={8}
              onPress={readOn}
              style={[styles.more, { backgroundColor: colors.surfaceHi, borderColor: colors.borderHi }]}
            >
              <Text style={[styles.label, { color: colors.text }]}>{t('common.readOn')}</Text>
              <Ionicons name="arrow-down" size={14} color={colors.text} />
            </Touchable>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  foot: { minHeight: 36, paddingTop: space.xs, alignItems: 'center' },
  more: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 32,
    paddingHorizontal: space.md,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
  },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
