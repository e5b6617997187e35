import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { isContextSheet } from '@/chat/opening/chatIdentity';
import { GhostGlyph } from '@/chat/opening/GhostGlyph';
import { useTranslation } from '@/i18n/translation';
import { asHref, openProjectPage } from '@/navigation/openRoutes';
import { keyboard } from '@/platform/screen/keyboard';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { Touchable } from '@/ui/controls/Touchable';
import { PageHeading } from '@/ui/header/PageHeading';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useThreadFacts } from './threadFacts';

/** What the chat is called, and below it whose it is, or the project that it belongs to. */
export function HeaderTitle() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const { headerTitle, incognito } = useThreadFacts();
  const ofOthers = chat.memberRole.use(isGuestRole);
  const owner = chat.record.use((record) => record?.access?.owner?.name);
  const project = chat.projectChip.use();
  const second = [styles.second, { color: colors.textDim }];
  return (
    <View style={styles.column}>
      <View style={styles.line}>
        {incognito && <GhostGlyph size={17} color={colors.text} />}
        <PageHeading numberOfLines={1} style={[font.title, styles.title]}>
          {headerTitle}
        </PageHeading>
        {ofOthers && (
          <Touchable
            rippleBorderless
            hitSlop={12}
            accessibilityLabel={t('chatMembers.title')}
            onPress={() => {
              keyboard.dismiss();
              chat.openSheet.set('members');
            }}
          >
            <Ionicons name="people-outline" size={18} color={colors.textDim} />
          </Touchable>
        )}
      </View>
      {ofOthers && owner && (
        <Text numberOfLines={1} style={second}>
          {t('chatMembers.ownersChat', { name: owner })}
        </Text>
      )}
      {!ofOthers && project && (
        <Touchable
          hitSlop={{ top: 4, bottom: 10, left: 8, right: 8 }}
          onPress={() => {
            if (!chat.fromSearch && !isContextSheet(chat)) return openProjectPage(project.id);
            router.push(asHref({ pathname: '/project/[id]', params: { id: project.id } }));
          }}
          style={styles.line}
        >
          <Ionicons name="folder-outline" size={12} color={colors.textDim} />
          <Text numberOfLines={1} style={second}>
            {project.name}
          </Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignSelf: 'stretch', justifyContent: 'center', paddingHorizontal: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1, fontSize: 17, lineHeight: 22, fontWeight: '600' },
  second: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
});
