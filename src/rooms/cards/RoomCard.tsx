/*
 * Draws one card of a room, with a tile, a title and a subtitle, in one of two forms. With an open
 * action, the frame itself takes the tap and the long press. Without one, a press area around the
 * frame takes just the long press, and the frame gets a spoken label made of title and subtitle.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CardFrame, LONG_PRESS_MS } from '@/render/cards/CardFrame';
import { CardRow } from '@/render/cards/CardRow';
import { OpenRow } from '@/render/cards/OpenRow';
import { PressArea } from '@/ui/controls/PressArea';

type RoomCardProps = {
  tile: ReactNode;
  title: string;
  subtitle: string;
  /** Undefined if there is nothing to open. With `quiet`, only screen readers get the label. */
  openAction?: { label: string; onPress: () => void; quiet?: boolean };
  onLongPress?: () => void;
};

export function RoomCard({ tile, title, subtitle, openAction, onLongPress }: RoomCardProps) {
  const content = { leading: tile, title, facts: subtitle };
  if (openAction) {
    return (
      <CardFrame onPress={openAction.onPress} onLongPress={onLongPress} style={styles.card}>
        <OpenRow {...content} label={openAction.label} quiet={openAction.quiet} />
      </CardFrame>
    );
  }
  // The role "none" keeps screen readers from presenting a card as a button when a tap does
  // nothing.
  return (
    <PressArea
      accessibilityRole="none"
      onLongPress={onLongPress}
      delayLongPress={LONG_PRESS_MS}
      style={styles.card}
    >
      <CardFrame accessibilityLabel={`${title}, ${subtitle}`}>
        <CardRow {...content} trailing={false} />
      </CardFrame>
    </PressArea>
  );
}

const styles = StyleSheet.create({ card: { width: 300, maxWidth: '100%' } });
