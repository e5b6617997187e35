/*
 * Shows a pill at the top while the connection is lost, returning or just restored, and fades it
 * out once the status is 'online'. It also reports the space it takes, so that the layout can make
 * room.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { type ConnectionStatus, useConnectionStatus } from '@/api/connection/connectionStatus';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { setBannerHeight } from '@/ui/layout/bannerSpace';
import { useNativeDriver } from '@/ui/motion';
import { TOP_PILL_GAP, TOP_PILL_IN_MS, TOP_PILL_OUT_MS, TopPill } from '@/ui/toast/TopPill';

const NOTICES = {
  offline: { text: 'app.offline', dot: '#FF453A' },
  connecting: { text: 'app.connecting', dot: null },
  restored: { text: 'app.reconnected', dot: '#32D74B' },
} as const satisfies Record<Exclude<ConnectionStatus, 'online'>, unknown>;

export function OfflineBanner() {
  const { t } = useTranslation();
  const status = useConnectionStatus();
  // Follows `status` but keeps the last notice while the pill fades out, when `status` is already
  // 'online' and has no text of its own.
  const [shownStatus, setShown] = useState(status === 'online' ? null : status);
  const opacity = useRef(new Animated.Value(shownStatus ? 1 : 0)).current;

  useEffect(() => {
    if (status !== 'online') setShown(status);
    const fade = Animated.timing(opacity, {
      toValue: status === 'online' ? 0 : 1,
      duration: status === 'online' ? TOP_PILL_OUT_MS : TOP_PILL_IN_MS,
      useNativeDriver,
    });
    // `finished` is false if the fade was stopped. So when the connection drops again during the
    // fade-out, the pill stays and fades back in.
    fade.start(({ finished }) => {
      if (finished && status === 'online') setShown(null);
    });
    return () => fade.stop();
  }, [status, opacity]);

  const isShown = shownStatus !== null;
  // Gives the space back when the pill disappears or the component is removed. A change from
  // 'offline' to 'connecting' keeps `isShown` true, so the height doesn't jump to 0 in between.
  useEffect(() => {
    if (isShown) return () => setBannerHeight(0);
  }, [isShown]);

  if (!shownStatus) return null;
  const { text, dot } = NOTICES[shownStatus];
  return (
    <TopPill
      opacity={opacity}
      icon={
        dot ? <View style={[styles.dot, { backgroundColor: dot }]} /> : <Spinner size={12} color="#FFFFFF" />
      }
      text={t(text)}
      onLayout={({ nativeEvent }) => setBannerHeight(nativeEvent.layout.height + 2 * TOP_PILL_GAP)}
    />
  );
}

const styles = StyleSheet.create({ dot: { width: 8, height: 8, borderRadius: 4 } });
