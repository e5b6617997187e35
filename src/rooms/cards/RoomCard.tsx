import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CardFrame, LONG_PRESS_MS } from '@/render/cards/CardFrame';
import { CardRow } from '@/render/cards/CardRow';
import { OpenRow } from '@/render/cards/OpenRow';
import { PressArea } from '@/ui/controls/PressArea';

type RoomCardProps = {
  tile: ReactNode;
  title: string;
  line: string;
  /** Undefined if there is nothing to open. With `quiet`, only screen readers get the label. */
  opens?: { label: string; run: () => void; quiet?: boolean };
  onLongPress?: () => void;
};

export function RoomCard({ tile, title, line, opens, onLongPress }: RoomCardProps) {
  const row = { leading: tile, title, facts: line };
  if (opens) {
    return (
      <CardFrame onPress={opens.run} onLongPress={onLongPress} style={styles.card}>
        <OpenRow {...row} label={opens.label} quiet={opens.quiet} />
      </CardFrame>
    );
  }
  return (
    <PressArea
      accessibilityRole="none"
      onLongPress={onLongPress}
      delayLongPress={LONG_PRESS_MS}
      style={styles.card}
    >
      <CardFrame accessibilityLabel={`${title}, ${line}`}>
        <CardRow {...row} trailing={false} />
      </CardFrame>
    </PressArea>
  );
}

const styles = StyleSheet.create({ card: { width: 300, maxWidth: '100%' } });
