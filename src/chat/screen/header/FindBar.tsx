import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { closeFind, currentHitIndex, goToLastHit, moveToHit } from '@/chat/find/findInChat';
import { changeFind } from '@/chat/find/findState';
import { useChat } from '@/chat/state/ChatContext';
import { inlineCopy } from '@/i18n/inlineCopy';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text, TextInput, type TextInputHandle } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const findCopy = inlineCopy({
  'zh-CN': { next: '下一处', previous: '上一处', all: '全部结果' },
  'zh-TW': { next: '下一處', previous: '上一處', all: '全部結果' },
  en: { next: 'Next match', previous: 'Previous match', all: 'All matches' },
});

export function FindBar() {
  const chat = useChat();
  const { t } = useTranslation();
  const copy = useCopy(findCopy);
  const { colors, font } = useTheme();
  const { ring, listeners } = useFocusRing();
  const input = useRef<TextInputHandle>(null);
  const { query, hits, index, hasMore, isSearching } = chat.find.use();
  useEffect(() => input.current?.focus(), []);

  const count = hits.length
    ? `${currentHitIndex(hits, index) + 1} / ${hits.length}${hasMore ? '+' : ''}`
    : '0 / 0';
  const stepButton = (name: IconName, label: string, steps: 1 | -1) => (
    <Touchable
      rippleBorderless
      hitSlop={8}
      disabled={hits.length < 2}
      accessibilityLabel={label}
      onPress={() => moveToHit(chat, steps)}
      style={[styles.button, hits.length < 2 && styles.off]}
    >
      <Ionicons name={name} size={20} color={colors.text} />
    </Touchable>
  );
  return (
    <View style={styles.bar}>
      <View style={[styles.field, { backgroundColor: colors.surfaceHi }, ring]}>
        <Ionicons name="search-outline" size={18} color={colors.textFaint} />
        <TextInput
          {...listeners}
          ref={input}
          value={query}
          onChangeText={(typed) => changeFind(chat, { query: typed })}
          onSubmitEditing={() => goToLastHit(chat)}
          submitBehavior="submit"
          placeholder={t('messages.searchThread')}
          placeholderTextColor={colors.textFaint}
          accessibilityLabel={t('messages.searchThread')}
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="search"
          style={[styles.input, { color: colors.text }]}
        />
        {isSearching && !hits.length ? (
          <LateSpinner key={query} after={300} />
        ) : (
          query.trim() !== '' && (
            <Touchable
              rippleBorderless
              hitSlop={8}
              disabled={!hits.length}
              accessibilityLabel={`${copy.all}, ${count}`}
              onPress={() => chat.searchPageOpen.set(true)}
              style={styles.count}
            >
              <Text accessibilityLiveRegion="polite" style={[font.label, { color: colors.text }]}>
                {count}
              </Text>
              {hits.length > 0 && <Ionicons name="list-outline" size={18} color={colors.text} />}
            </Touchable>
          )
        )}
        {stepButton('chevron-up', copy.previous, -1)}
        {stepButton('chevron-down', copy.next, 1)}
        <Touchable
          rippleBorderless
          hitSlop={8}
          accessibilityLabel={t('common.close')}
          onPress={() => closeFind(chat)}
          style={styles.button}
        >
          <Ionicons name="close" size={20} color={colors.text} />
        </Touchable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { height: 52, justifyContent: 'center', paddingHorizontal: space.md },
  field: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.md,
    borderRadius: radius.pill,
  },
  input: { flex: 1, minWidth: 0, padding: 0, fontSize: 16, includeFontPadding: false },
  count: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  button: { width: 28, height: 32, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.35 },
});
