import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { Conversation } from '@/api/records/conversation';
import { searchServer, TYPING_PAUSE_MS } from '@/chat/find/olderHits';
import { type FoundMessage, foundMessages, openFoundMessage } from '@/chat/find/searchPage';
import { useChat } from '@/chat/state/ChatContext';
import { otherWriter } from '@/chat/state/isOwnMessage';
import { formatChatTime } from '@/i18n/dateLabels';
import { inlineCopy } from '@/i18n/inlineCopy';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useDebounced } from '@/lib/useDebounced';
import { Marked } from '@/render/search-text/Marked';
import { centerSearchSnippet } from '@/render/search-text/searchSnippets';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/header/SearchField';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { PushedPage } from '@/ui/pages/PushedPage';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const searchCopy = inlineCopy({
  'zh-CN': { search: '搜索', none: '无结果', me: '我' },
  'zh-TW': { search: '搜尋', none: '無結果', me: '我' },
  en: { search: 'Search', none: 'No results', me: 'Me' },
});

export function ChatSearchPage() {
  const chat = useChat();
  const { t } = useTranslation();
  const isOpen = chat.searchPageOpen.use();
  return (
    <PushedPage
      visible={isOpen}
      title={t('messages.searchThread')}
      onClose={() => chat.searchPageOpen.set(false)}
    >
      {isOpen && <SearchResults />}
    </PushedPage>
  );
}

/** Null until the server has answered for these words. */
function useServerHits(words: string) {
  const chat = useChat();
  const debouncedWords = useDebounced(words, TYPING_PAUSE_MS);
  const [answer, setAnswer] = useState<{ words: string; hits: readonly Conversation[] } | null>(null);
  useEffect(() => {
    let isOver = false;
    void searchServer(chat, debouncedWords, () => !isOver).then(({ messages }) => {
      if (!isOver) setAnswer({ words: debouncedWords, hits: messages });
    });
    return () => {
      isOver = true;
    };
  }, [chat, debouncedWords]);
  return answer?.words === words ? answer.hits : null;
}

function SearchResults() {
  const chat = useChat();
  const copy = useCopy(searchCopy);
  const [query, setQuery] = useState(chat.find.get().query);
  const words = query.trim();
  const rows = chat.chatRows.use();
  const older = useServerHits(words);
  const found = foundMessages(rows, words, older ?? [], (row) => otherWriter(chat, row));
  return (
    <View style={styles.page}>
      <SearchField value={query} onChangeText={setQuery} placeholder={copy.search} autoFocus floating />
      <FlatList
        data={found}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        renderItem={({ item }) => (
          <FoundRow message={item} words={words} onPress={() => openFoundMessage(chat, item.id, words)} />
        )}
        ListEmptyComponent={words && older ? <EmptyNote text={copy.none} /> : null}
      />
    </View>
  );
}

type FoundRowProps = { message: FoundMessage; words: string; onPress: () => void };

function FoundRow({ message, words, onPress }: FoundRowProps) {
  const { t } = useTranslation();
  const copy = useCopy(searchCopy);
  const language = useUiLanguage();
  const { colors, font } = useTheme();
  const { isFromPerson, otherAuthor, at, text } = message;
  return (
    <Touchable onPress={onPress} style={[styles.found, { borderColor: colors.border }]}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={[font.label, styles.sender, { color: colors.text }]}>
          {otherAuthor?.name || (isFromPerson ? copy.me : t('messages.aiAssistant'))}
        </Text>
        <Text style={[font.caption, { color: colors.textDim }]}>{formatChatTime(at, language)}</Text>
      </View>
      <Marked
        numberOfLines={2}
        text={centerSearchSnippet(text, [words])}
        terms={[words]}
        style={[font.label, { color: colors.textDim }]}
      />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: space.lg, gap: space.sm },
  found: { gap: space.xs, paddingVertical: space.md, borderBottomWidth: StyleSheet.hairlineWidth },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  sender: { flex: 1, fontWeight: '600' },
});
