import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from './cardStyles';

type CardRowProps = {
  leading: ReactNode;
  title: string;
  /** Cut after one line. It shimmers while the card is busy. */
  line?: string | null;
  /** Up to three lines. */
  facts?: string;
  busy?: boolean;
  /** Stands at the end of the row instead of an arrow; false for nothing. */
  trailing?: ReactNode;
};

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
