/*
 * Shows a row above the composer while the draft holds an app to improve, with its title and a
 * button to drop it. The draft is the only source: the button sets `pendingApp` to null, the
 * subscription sees that, and the row disappears by itself.
 */
import { StyleSheet, View } from 'react-native';
import { changeDraft } from '@/chat/draft/draft';
import { useChat } from '@/chat/state/ChatContext';
import { inlineCopy } from '@/i18n/inlineCopy';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { AppStoreIcon } from '@/ui/icons/AppStoreIcon';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * `app` is the name used for an app without a title, and `improve` is the line beneath the name.
 */
const COPY = inlineCopy({
  en: { app: 'Mini-app', improve: 'Improve this app' },
  'zh-CN': { app: '小应用', improve: '改进这个小应用' },
  'zh-TW': { app: '小應用', improve: '改進這個小應用' },
});

/** The small app that the next message asks to improve. */
export function PendingAppRow() {
  const chat = useChat();
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  // Selects just this field, so typing in the draft doesn't have to render the row again.
  const app = chat.draft.use((draft) => draft.pendingApp);
  if (!app) return null;
  // An empty title falls back as well, because `||` is used. The same name goes into the label of
  // the remove button, so a screen reader says what will be removed.
  const name = app.title || copy.app;
  return (
    <View style={[styles.row, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <View style={[styles.tile, { backgroundColor: colors.accent }]}>
        <AppStoreIcon color={colors.onAccent} size={17} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {name}
        </Text>
        <Text numberOfLines={1} style={[styles.hint, { color: colors.textDim }]}>
          {copy.improve}
        </Text>
      </View>
      <Touchable
        accessibilityLabel={t('chat.removeA11y', { name })}
        rippleBorderless
        onPress={() => changeDraft(chat, { pendingApp: null })}
        style={styles.remove}
      >
        <Ionicons name="close" size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

/**
 * The row has no padding on the right, since the remove button is 44 wide around an icon of 18 and
 * so leaves 13 on each side. The text column may shrink below its content, so a long title is cut
 * and the button keeps its place.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    marginBottom: space.sm,
    paddingLeft: space.md,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
  },
  tile: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center', borderRadius: 8 },
  texts: { flex: 1, minWidth: 0, paddingVertical: space.xs },
  name: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 12, lineHeight: 16 },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
