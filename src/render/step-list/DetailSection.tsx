/*
 * Draws a titled box for one part of a step's details, with an optional note between the heading
 * and the box. The content scrolls inside the box.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { activityStyles } from './activityStyles';
import { FollowEndScroll } from './FollowEndScroll';

type DetailSectionProps = {
  title: string;
  /**
   * May be false, so that callers can write `isCut && t(…)`.
   */
  note?: string | false;
  /**
   * Limits only the scrolling content; the heading and the note stay outside and add to the
   * height.
   */
  maxHeight: number;
  /** Scrolls to the end when the content grows. */
  followsEnd?: boolean;
  children: ReactNode;
};

export function DetailSection({ title, note, maxHeight, followsEnd = false, children }: DetailSectionProps) {
  const styles = activityStyles(useTheme().colors);
  return (
    <View style={styles.section}>
      <Text style={styles.heading}>{title}</Text>
      {note ? <Text style={styles.note}>{note}</Text> : null}
      <View style={styles.box}>
        <FollowEndScroll maxHeight={maxHeight} followsEnd={followsEnd}>
          {children}
        </FollowEndScroll>
      </View>
    </View>
  );
}
