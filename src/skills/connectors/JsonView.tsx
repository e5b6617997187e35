import { memo, type ReactNode, useMemo, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, type TextStyle, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { textChunks } from '@/lib/textChunks';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { useColumn } from '@/ui/layout/contentColumn';
import { useToast } from '@/ui/notices/useToast';
import { SheetHeader, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { type JsonTone, jsonPieces, jsonText } from './jsonText';

/** In characters. Longer responses are cut on screen, but copied in full. */
const MAX_INLINE_LENGTH = 6000;
const MAX_FULL_LENGTH = 60_000;

const cut = (text: string, maxLength: number) =>
  text.length > maxLength ? `${text.slice(0, maxLength)}\n…` : text;

type JsonViewProps = {
  value: unknown;
  header?: ReactNode;
  title: string;
  maxHeight?: number;
};

export function JsonView({ value, header, title, maxHeight = 320 }: JsonViewProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const toast = useToast();
  const [isFull, setFull] = useState(false);
  const text = useMemo(() => cut(jsonText(value), MAX_INLINE_LENGTH) || '—', [value]);
  const copy = async () => {
    try {
      await copyText(jsonText(value));
    } catch {
      return;
    }
    void copiedAsync();
    toast.success(t('connectors.copied'));
  };
  return (
    <View style={[styles.box, { borderColor: colors.border, backgroundColor: colors.surface }]}>
      <View style={[styles.head, { borderBottomColor: colors.border }]}>
        <View style={styles.fill}>{header}</View>
        <HeadButton icon="copy-outline" label={t('connectors.copyJson')} onPress={() => void copy()} />
        <HeadButton icon="expand-outline" label={t('connectors.viewFull')} onPress={() => setFull(true)} />
      </View>
      <ScrollView nestedScrollEnabled tabIndex={0} style={{ maxHeight }} contentContainerStyle={styles.text}>
        <Highlighted text={text} />
      </ScrollView>
      <StableModal visible={isFull} animationType="slide" onRequestClose={() => setFull(false)}>
        {isFull && (
          <FullView
            value={value}
            header={header}
            title={title}
            onCopy={copy}
            onClose={() => setFull(false)}
          />
        )}
      </StableModal>
    </View>
  );
}

type FullViewProps = Omit<JsonViewProps, 'maxHeight'> & { onCopy: () => Promise<void>; onClose: () => void };

function FullView({ value, header, title, onCopy, onClose }: FullViewProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const padding = useSheetPadding();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const text = useMemo(() => jsonText(value), [value]);
  const chunks = useMemo(() => textChunks(cut(text, MAX_FULL_LENGTH)), [text]);
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, padding]}>
      <SheetHeader
        title={title}
        left={{ icon: 'copy-outline', label: t('connectors.copyJson'), onPress: () => void onCopy() }}
        right={{ icon: 'close', label: t('common.close'), onPress: onClose }}
      />
      {!!header && <View style={[styles.fullHead, column]}>{header}</View>}
      <FlatList
        tabIndex={0}
        data={chunks}
        keyExtractor={(_, index) => String(index)}
        renderItem={({ item }) => <Highlighted text={item} />}
        initialNumToRender={2}
        maxToRenderPerBatch={2}
        windowSize={7}
        contentContainerStyle={[styles.fullText, column, { paddingBottom: bottom + space.xl }]}
        ListFooterComponent={
          text.length > MAX_FULL_LENGTH ? (
            <Text style={[styles.note, { color: colors.textDim }]}>
              {t('connectors.truncatedNote', { n: groupedCount(MAX_FULL_LENGTH) })}
            </Text>
          ) : null
        }
      />
    </View>
  );
}

function HeadButton({ icon, label, onPress }: { icon: IconName; label: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable rippleBorderless accessibilityLabel={label} onPress={onPress} style={styles.button}>
      <Ionicons name={icon} size={18} color={colors.textDim} />
    </Touchable>
  );
}

const tonesOf = perPalette((colors: ThemeColors) =>
  StyleSheet.create<Record<JsonTone, TextStyle>>({
    key: { color: colors.text, fontWeight: '600' },
    string: { color: colors.success },
    word: { color: colors.warning },
    number: { color: colors.selected },
    plain: {},
  }),
);

const Highlighted = memo(function Highlighted({ text }: { text: string }) {
  const { colors } = useTheme();
  const tones = tonesOf(colors);
  const pieces = useMemo(() => jsonPieces(text), [text]);
  return (
    <Text selectable style={[styles.code, { color: colors.textDim }]}>
      {pieces.map(({ tone, text: part }, index) =>
        tone === 'plain' ? (
          part
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: the pieces have no state, and a new text replaces them all
          <Text key={index} style={tones[tone]}>
            {part}
          </Text>
        ),
      )}
    </Text>
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  box: { borderRadius: radius.md, borderWidth: StyleSheet.hairlineWidth, overflow: 'hidden' },
  head: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.md,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', outlineOffset: -2 },
  text: { padding: space.md },
  code: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 18 },
  fullHead: { paddingHorizontal: 20, paddingBottom: space.sm },
  fullText: { paddingHorizontal: 20 },
  note: { paddingTop: space.lg, fontSize: 14, lineHeight: 20 },
});
