import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { blockColors } from './highlightColors';
import { useCodeActions } from './useCodeActions';

export type CodeHeaderProps = {
  label: string;
  readCode: () => string;
  /** Set when the code is a slide deck, which can be exported to this chat. */
  deckConversationId: string | null;
};

export type CodeFrameProps = CodeHeaderProps & { children: ReactNode };

export function CodeFrame({ children, ...header }: CodeFrameProps) {
  const look = blockColors[useTheme().scheme];
  return (
    <View style={[styles.block, { backgroundColor: look.body, borderColor: look.border }]}>
      <Header {...header} />
      {children}
    </View>
  );
}

const Header = memo(({ label, readCode, deckConversationId }: CodeHeaderProps) => {
  const { scheme, colors } = useTheme();
  const look = blockColors[scheme];
  const tones = { plain: look.label, strong: colors.accent, failed: look.failed };
  return (
    <View style={[styles.header, { backgroundColor: look.header }]}>
      <Text numberOfLines={1} style={[styles.label, styles.language, { color: look.label }]}>
        {label}
      </Text>
      {useCodeActions(readCode, deckConversationId).map((action, index) => (
        <Touchable
          key={String(index)}
          hitSlop={8}
          disabled={action.disabled}
          accessibilityState={{ disabled: action.disabled }}
          onPress={action.onPress}
        >
          <Text style={[styles.label, { color: tones[action.tone] }]}>{action.label}</Text>
        </Touchable>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  block: {
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.sm,
    marginVertical: space.sm,
    overflow: 'hidden',
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.lg,
    minHeight: 32,
    paddingHorizontal: space.md,
  },
  label: { fontSize: 12, lineHeight: 16 },
  language: { flex: 1 },
});
