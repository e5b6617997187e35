import { memo, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { copyText } from '@/platform/clipboard';
import { copiedAsync } from '@/platform/haptics';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { blockColours } from './highlightColours';

const COPIED_MS = 1500;

/** They say nothing about the code. */
const NAMELESS = ['text', 'txt', 'plain', 'plaintext', 'none', 'code'];

type HeaderProps = { lang: string; readCode: () => string };

/** The language of a code block and what can be done with it. It isn't drawn anew while the code grows. */
export const CodeHeader = memo(({ lang, readCode }: HeaderProps) => {
  const { t } = useTranslation();
  const { scheme, colors } = useTheme();
  const look = blockColours[scheme];
  const [copied, showCopied] = useBriefly(COPIED_MS);
  const name = lang.toLowerCase();

  const copy = async () => {
    await copyText(readCode());
    showCopied();
    await copiedAsync();
  };
  return (
    <View style={[styles.header, { backgroundColor: look.header }]}>
      <Text numberOfLines={1} style={[styles.label, styles.language, { color: look.label }]}>
        {NAMELESS.includes(name) ? '' : name}
      </Text>
      <Touchable hitSlop={8} onPress={() => copy().catch(() => {})}>
        <Text style={[styles.label, { color: copied ? colors.accent : look.label }]}>
          {t(copied ? 'markdown.copied' : 'markdown.copy')}
        </Text>
      </Touchable>
    </View>
  );
});

/** A state that ends by itself; shown again, it lasts anew. */
function useBriefly(time: number): [shown: boolean, show: () => void] {
  const [shown, setShown] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const show = () => {
    clearTimeout(timer.current);
    setShown(true);
    timer.current = setTimeout(() => setShown(false), time);
  };
  return [shown, show];
}

const styles = StyleSheet.create({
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
