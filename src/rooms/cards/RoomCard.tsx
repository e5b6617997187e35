import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CardFrame, LONG_PRESS_MS } from '@/render/cards/CardFrame';
import { CardRow } from '@/render/cards/CardRow';
import { OpenLabel } from '@/render/cards/OpenLabel';
import { PressArea } from '@/ui/controls/PressArea';

type RoomCardProps = {
  tile: ReactNode;
  title: string;
  line: string;
  /** Missing when there is nothing to open. */
  opens?: { label: string; run: () => void /** Only its name tells what a press does. */; quiet?: boolean };
  /** Missing while the message has no menu. */
  onLongPress?: () => void;
};

/** What a friend gave or shared, in place of a bubble. */
export function RoomCard({ tile, title, line, opens, onLongPress }: RoomCardProps) {
  const row = (
    <CardRow
      leading={tile}
      title={title}
      facts={line}
      trailing={opens && !opens.quiet ? <OpenLabel label={opens.label} /> : false}
    />
  );
  if (opens) {
    return (
      <CardFrame
        accessibilityLabel={`${opens.label} ${title}`}
        onPress={opens.run}
        onLongPress={onLongPress}
        style={styles.card}
      >
        {row}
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
      <CardFrame accessibilityLabel={`${title}, ${line}`}>{row}</CardFrame>
    </PressArea>
  );
}

const styles = StyleSheet.create({ card: { width: 300, maxWidth: '100%' } });
