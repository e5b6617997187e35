import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type ConnectionStatus, useConnectionStatus } from '@/api/connection/connectionStatus';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { HEAD_HEIGHT, keepNoticeRoom } from '@/ui/layout/noticeRoom';
import { useNativeDriver } from '@/ui/motion';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const GAP = 8;
const BELOW_HEADER = HEAD_HEIGHT + GAP;
const SLIDE = 6;

const NOTICES = {
  offline: { text: 'app.offline', dot: '#FF453A' },
  connecting: { text: 'app.connecting', dot: null },
  restored: { text: 'app.reconnected', dot: '#32D74B' },
} as const satisfies Record<Exclude<ConnectionStatus, 'online'>, unknown>;

/** Says when the server can't be reached, and when it is back. Touches pass through. */
export function OfflineBanner() {
  const { t } = useTranslation();
  const { scheme } = useTheme();
  const { top } = useSafeAreaInsets();
  const status = useConnectionStatus();
  const [shown, setShown] = useState(status === 'online' ? null : status);
  const visible = useRef(new Animated.Value(shown ? 1 : 0)).current;

  useEffect(() => {
    if (status !== 'online') setShown(status);
    const fade = Animated.timing(visible, {
      toValue: status === 'online' ? 0 : 1,
      duration: status === 'online' ? 260 : 200,
      useNativeDriver,
    });
    fade.start(({ finished }) => {
      if (finished && status === 'online') setShown(null);
    });
    return () => fade.stop();
  }, [status, visible]);

  const isShown = shown !== null;
  useEffect(() => {
    if (isShown) return () => keepNoticeRoom(0);
  }, [isShown]);

  if (!shown) return null;
  const { text, dot } = NOTICES[shown];
  const slide = visible.interpolate({ inputRange: [0, 1], outputRange: [-SLIDE, 0] });
  return (
    <View style={[styles.place, { top: top + BELOW_HEADER }]} accessibilityLiveRegion="polite">
      <Animated.View
        onLayout={({ nativeEvent }) => keepNoticeRoom(nativeEvent.layout.height + 2 * GAP)}
        style={[
          styles.pill,
          scheme === 'dark' && styles.onDark,
          { opacity: visible, transform: [{ translateY: slide }] },
        ]}
      >
        {dot ? (
          <View style={[styles.dot, { backgroundColor: dot }]} />
        ) : (
          <Spinner size={12} color="#FFFFFF" />
        )}
        <Text numberOfLines={1} style={styles.text}>
          {t(text)}
        </Text>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: space.lg,
    right: space.lg,
    zIndex: 1000,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'transparent',
    backgroundColor: '#1C1C1E',
  },
  onDark: { backgroundColor: '#3A3A3C', borderColor: 'rgba(255,255,255,0.2)' },
  dot: { width: 8, height: 8, borderRadius: 4 },
  text: { color: '#FFFFFF', fontSize: 13, fontWeight: '500', flexShrink: 1 },
});
