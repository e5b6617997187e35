import { StyleSheet, View } from 'react-native';
import { useThreadFacts } from '@/chat/conversation/threadFacts';
import { openComputers, useMayChooseComputers, useRunPlaceKey } from '@/chat/model-and-computer/runPlace';
import { useChat } from '@/chat/state/ChatContext';
import { isContextSheet } from '@/chat/state/chatIdentity';
import { DeviceGlyph } from '@/computers/ComputerGlyphs';
import { useLocalDeviceSelection } from '@/computers/run-location/localDeviceSelection';
import { useRunPlaces } from '@/computers/run-location/useRunPlaces';
import { useTranslation } from '@/i18n/translation';
import { openProjectPage, pushPage } from '@/navigation/openRoutes';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { Touchable } from '@/ui/controls/Touchable';
import { PageHeading } from '@/ui/header/PageHeading';
import { Ionicons } from '@/ui/icons/Ionicons';
import { screenReaderOnly } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { GhostGlyph } from './GhostGlyph';
import { PeopleButton } from './PeopleButton';
import { RunPlaceButton } from './RunPlaceButton';

export function HeaderTitle() {
  const chat = useChat();
  const { headerTitle } = useThreadFacts();
  if (!useMayChooseComputers(chat) || isContextSheet(chat)) return <ChatTitle />;
  return (
    <View style={styles.places}>
      {/* Only for screen readers: others see the title in the list of chats. */}
      <PageHeading style={screenReaderOnly}>{headerTitle}</PageHeading>
      <View style={styles.line}>
        <RunPlaceButton />
        <PeopleButton />
      </View>
    </View>
  );
}

function ChatTitle() {
  const chat = useChat();
  const { colors, font } = useTheme();
  const { headerTitle, incognito } = useThreadFacts();
  const isGuest = chat.memberRole.use(isGuestRole);
  const owner = chat.record.use((record) => record?.access?.owner);
  const project = chat.projectChip.use();
  const secondLine = [styles.second, { color: colors.textDim }];
  return (
    <View style={styles.column}>
      <View style={styles.line}>
        {incognito && <GhostGlyph size={17} color={colors.text} />}
        <PageHeading numberOfLines={1} style={[font.title, styles.title]}>
          {headerTitle}
        </PageHeading>
        {!isGuest && <ComputersButton />}
        <PeopleButton />
      </View>
      {isGuest && owner?.name && <OwnerLine name={owner.name} />}
      {!isGuest && project && (
        <Touchable
          hitSlop={{ top: 4, bottom: 10, left: 8, right: 8 }}
          onPress={() => {
            // Above a search or a sheet, so that Back returns to this chat.
            if (chat.fromSearch || isContextSheet(chat))
              pushPage({ pathname: '/project/[id]', params: { id: project.id } });
            else openProjectPage(project.id);
          }}
          style={styles.line}
        >
          <Ionicons name="folder-outline" size={12} color={colors.textDim} />
          <Text numberOfLines={1} style={secondLine}>
            {project.name}
          </Text>
        </Touchable>
      )}
    </View>
  );
}

function OwnerLine({ name }: { name: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Text numberOfLines={1} style={[styles.second, { color: colors.textDim }]}>
      {t('chatMembers.ownersChat', { name })}
    </Text>
  );
}

function ComputersButton() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const mayChoose = useMayChooseComputers(chat);
  const key = useRunPlaceKey(chat);
  const hasChosen = useLocalDeviceSelection(key).device !== null;
  const [firstPlace] = useRunPlaces(key);
  if (!mayChoose || !hasChosen) return null;
  return (
    <Touchable
      rippleBorderless
      hitSlop={12}
      accessibilityLabel={t('chat.aiComputers')}
      onPress={() => openComputers(chat)}
    >
      <DeviceGlyph size={18} color={firstPlace?.online ? colors.success : colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  column: { alignSelf: 'stretch', justifyContent: 'center', paddingHorizontal: 4 },
  places: { alignSelf: 'stretch', justifyContent: 'center' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1, fontSize: 17, lineHeight: 22, fontWeight: '600' },
  second: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
});
