/*
 * Lists the chats that the owner shares with other people, narrowed by a search text, and opens
 * the one that is tapped. The cached page of threads goes through `teamChats`, and the objects it
 * returns are spread as props into the rows. Nothing is drawn until that page is there. An empty
 * result then leads to one of two views: an offer to start a chat, or a note that the search found
 * nothing.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { openChatById, openNewChat } from '@/chat/requests/chatRoutes';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { joinNames } from '@/i18n/joinNames';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { Ionicons } from '@/ui/icons/Ionicons';
import { CardList } from '@/ui/pages/CardList';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CONTACTS_COPY } from './contactsCopy';
import { type TeamChat, teamChats } from './friendLists';

/**
 * "You" takes one of these places, because `teamChats` puts it first. With You, Ann, Ben, Cleo and
 * Dora, the row names the first four, and the count after them still includes Dora.
 */
const NAMES_SHOWN = 4;

type TeamChatsProps = { ownerId: string; search: string };

/** Team chats are chats with the assistant in which friends take part. */
export function TeamChats({ ownerId, search }: TeamChatsProps) {
  const { t } = useTranslation();
  const { you } = useCopy(CONTACTS_COPY);
  const newChat = t('drawer.newChat');
  const { data: page } = useQuery(threadsQuery);
  // The two texts are listed as separate strings, because an object built on each render would
  // make the memo run again every time.
  const chats = useMemo(
    () => page && teamChats(page.threads, ownerId, search, { you, newChat }),
    [page, ownerId, search, you, newChat],
  );
  // Undefined means that the threads haven't arrived, which differs from an empty list. Without
  // this check the empty page could flash up while they load.
  if (!chats) return null;
  // A search of nothing but blanks counts as no search. With a real search text the empty list
  // goes on to `CardList`, which then shows its `empty` note.
  if (!chats.length && !search.trim()) return <NoTeamChats />;
  return (
    <CardList
      rows={chats}
      keyOf={({ thread }) => String(thread.id)}
      renderRow={(chat) => <TeamChatRow {...chat} />}
      empty={<EmptyNote text={t('search.none')} />}
    />
  );
}

function TeamChatRow({ thread, title, names, peopleCount }: TeamChat) {
  const { i18n } = useTranslation();
  const { people } = useCopy(CONTACTS_COPY);
  const { colors } = useTheme();
  const cardStyles = cardRowStyles(colors);
  return (
    <Touchable onPress={() => openChatById(String(thread.id))} style={cardStyles.card}>
      <View style={[styles.tile, { backgroundColor: colors.accentSoft }]}>
        <Ionicons name="people-outline" size={20} color={colors.text} />
      </View>
      <View style={cardStyles.texts}>
        <Text numberOfLines={1} style={cardStyles.title}>
          {title}
        </Text>
        <Text numberOfLines={1} style={cardStyles.second}>
          {joinNames(names.slice(0, NAMES_SHOWN), i18n.language)} ·{' '}
          {people.replace('{n}', String(peopleCount))}
        </Text>
      </View>
      <UnreadBadge count={thread.unread ?? 0} />
    </Touchable>
  );
}

function NoTeamChats() {
  const { t } = useTranslation();
  // The hint has a gap `{add}`, filled with the translated label of the action, so that both keep
  // the same wording.
  const { teamEmpty, teamEmptyHint, newChat } = useCopy(CONTACTS_COPY);
  return (
    <CenteredPage
      icon="people-outline"
      title={teamEmpty}
      text={teamEmptyHint.replace('{add}', t('chatMembers.addPeople'))}
    >
      <PillButton primary label={newChat} onPress={openNewChat} />
    </CenteredPage>
  );
}

const styles = StyleSheet.create({
  tile: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});
