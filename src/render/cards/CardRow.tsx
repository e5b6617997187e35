import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from './cardStyles';

type CardRowProps = {
  /** A tile of 40 or a mark. */
  leading: ReactNode;
  title: string;
  line?: string | null;
  /** Short facts in a row; they may go on below. */
  facts?: string;
  /** What the line tells of goes on right now. */
  busy?: boolean;
  /** In place of the arrow. */
  trailing?: ReactNode;
};

/** What most small cards are: something to see, its name, what it is, and that it leads on. */
export function CardRow({ leading, title, line, facts, busy = false, trailing }: CardRowProps) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <View style={look.row}>
      {leading}
      <View style={look.texts}>
        <Text numberOfLines={1} style={look.title}>
          {title}
        </Text>
        {line && busy && <ShimmerText style={look.line}>{line}</ShimmerText>}
        {line && !busy && (
          <Text numberOfLines={1} style={look.line}>
            {line}
          </Text>
        )}
        {facts && (
          <Text numberOfLines={3} style={look.line}>
            {facts}
          </Text>
        )}
      </View>
      {trailing ?? <Ionicons name="chevron-forward" size={18} color={colors.textDim} />}
    </View>
  );
}
