import { useEffect, useState } from 'react';
import { type ColorValue, StyleSheet } from 'react-native';
import { formatElapsed } from '@/i18n/formatElapsed';
import { useTranslation } from '@/i18n/translation';
import { Text } from './Text';

const SECOND_MS = 1000;
/** Ticks right after each full second, so that no second is skipped or shown twice. */
const AFTER_SECOND_MS = 5;

/** `elapsed` is negative while the device's clock is behind the server's. */
const untilNextSecond = (elapsed: number) =>
  SECOND_MS - (((elapsed % SECOND_MS) + SECOND_MS) % SECOND_MS) + AFTER_SECOND_MS;

function useElapsed(since: number): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const read = () => {
      const time = Date.now();
      setNow(time);
      timer = setTimeout(read, untilNextSecond(time - since));
    };
    read();
    return () => clearTimeout(timer);
  }, [since]);
  return now - since;
}

export function ElapsedTime({ since, color }: { since: number; color: ColorValue }) {
  const elapsed = useElapsed(since);
  const { i18n } = useTranslation();
  if (elapsed < SECOND_MS) return null;
  return (
    <Text numberOfLines={1} style={[styles.time, { color }]}>
      {formatElapsed(elapsed / SECOND_MS, i18n.language)}
    </Text>
  );
}

const styles = StyleSheet.create({
  time: { flexShrink: 0, fontSize: 13, lineHeight: 20, fontVariant: ['tabular-nums'] },
});
