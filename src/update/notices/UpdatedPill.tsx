/*
 * Shows a pill that fades in, stays briefly and fades out, then tells its owner to remove it. Time
 * and lack of space both lead to the same fade-out, and `onGone` follows when that has ended.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useNativeDriver } from '@/ui/motion';
import { TOP_PILL_IN_MS, TOP_PILL_OUT_MS, TopPill } from '@/ui/toast/TopPill';

const SHOWN_MS = 2000;

type UpdatedPillProps = {
  /** Something else needs the space: the pill disappears at once. */
  crowded: boolean;
  onGone: () => void;
};

export function UpdatedPill({ crowded, onGone }: UpdatedPillProps) {
  const { t } = useTranslation();
  const text = t('updateScreen.updated');
  const opacity = useRef(new Animated.Value(0)).current;
  const [hasBeenShown, setHasBeenShown] = useState(false);
  // Gives the effects the newest text and callback without making them run again when the parent
  // renders.
  const latest = useRef({ text, onGone });
  latest.current = { text, onGone };

  useEffect(() => {
    announce(latest.current.text);
    // Counted from mounting, so the fade-in is part of the two seconds.
    const timer = setTimeout(() => setHasBeenShown(true), SHOWN_MS);
    return () => clearTimeout(timer);
  }, []);

  const isLeaving = hasBeenShown || crowded;
  useEffect(() => {
    const fade = Animated.timing(opacity, {
      toValue: isLeaving ? 0 : 1,
      duration: isLeaving ? TOP_PILL_OUT_MS : TOP_PILL_IN_MS,
      useNativeDriver,
    });
    fade.start(({ finished }) => {
      // A fade that is stopped, such as a fade-in cut short by `crowded`, reports `finished` as
      // false and must not remove the pill.
      if (finished && isLeaving) latest.current.onGone();
    });
    return () => fade.stop();
  }, [opacity, isLeaving]);

  return (
    <TopPill
      opacity={opacity}
      icon={<Ionicons name="checkmark-circle" size={14} color="#32D74B" />}
      text={text}
    />
  );
}
