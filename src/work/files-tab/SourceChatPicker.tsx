import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { countedText } from '@/i18n/countedText';
import { useTranslation } from '@/i18n/translation';
import { foldText } from '@/lib/foldText';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/header/SearchField';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { LoadFailure } from '@/ui/pages/LoadFailure';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type LibrarySourceChat, sourceChatTitle } from '@/work/library/sourceChats';
import type { FilesTab } from './useFilesTab';
import { useWorksCopy } from './worksCopy';

type SourceChatPickerProps = {
  tab: FilesTab;
  chats: readonly LibrarySourceChat[];
  loading: boolean;
  failed: boolean;
  onRetry: () => void;
};

export function SourceChatPicker(props: SourceChatPickerProps) {
  const { tab } = props;
  const copy = useWorksCopy();
  const { colors } = useTheme();
  return (
    <BottomSheet
      visible={tab.sheet?.type === 'sources'}
      onClose={tab.closeSheet}
      scrollable={false}
      contentStyle={styles.sheet}
    >
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {copy.source}
      </Text>
      <ChatList {...props} />
    </BottomSheet>
  );
}

/** Mounted only while the sheet is open, so that the search text is cleared each time. */
function ChatList({ tab, chats, loading, failed, onRetry }: SourceChatPickerProps) {
  const copy = useWorksCopy();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [searchText, setSearchText] = useState('');
  const matches = useMemo(() => {
    const query = foldText(searchText);
    return chats.filter(({ title }) => foldText(sourceChatTitle(title, t)).includes(query));
  }, [chats, searchText, t]);

  const emptyState = () => {
    if (loading) return <Spinner />;
    if (failed) return <LoadFailure onRetry={onRetry} />;
    return (
      <Text style={[styles.note, { color: colors.textDim }]}>
        {searchText ? copy.noChatsFound : copy.noSourceChats}
      </Text>
    );
  };
  return (
    <>
      <SearchField value={searchText} onChangeText={setSearchText} placeholder={copy.searchChats} header />
      <FlatList
        data={matches}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        style={styles.list}
        ListHeaderComponent={
          tab.sourceChat && (
            <ChatLine
              icon="close-circle-outline"
              title={copy.allChats}
              onPress={() => tab.chooseSource(null)}
            />
          )
        }
        ListEmptyComponent={<View style={styles.state}>{emptyState()}</View>}
        renderItem={({ item: { id, title, count } }) => (
          <ChatLine
            icon="chatbubble-outline"
            title={sourceChatTitle(title, t)}
            detail={countedText(copy.fileCount, count)}
            chosen={id === tab.sourceChat?.id}
            onPress={() => tab.chooseSource({ id, title })}
          />
        )}
      />
    </>
  );
}

type LineProps = { icon: IconName; title: string; detail?: string; chosen?: boolean; onPress: () => void };

function ChatLine({ icon, title, detail, chosen = false, onPress }: LineProps) {
  const { colors } = useTheme();
  return (
    <Touchable accessibilityState={{ selected: chosen }} onPress={onPress} style={styles.line}>
      <Ionicons name={icon} size={20} color={colors.textDim} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.lineTitle, { color: colors.text }]}>
          {title}
        </Text>
        {!!detail && <Text style={[styles.detail, { color: colors.textDim }]}>{detail}</Text>}
      </View>
      {chosen && <Ionicons name="checkmark" size={20} color={colors.selected} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  sheet: { height: 520 },
  title: { marginBottom: 12, marginRight: 40, fontSize: 17, lineHeight: 23, fontWeight: '600' },
  list: { flex: 1, marginTop: 8 },
  line: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, minWidth: 0 },
  lineTitle: { fontSize: 16, lineHeight: 22 },
  detail: { fontSize: 13, lineHeight: 18 },
  state: { paddingTop: 32, alignItems: 'center' },
  note: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
