/*
 * Handles a link that carries a user's id, and lets the signed-in account add that user as a
 * friend. Once somebody is signed in, the id leads to one of three places: the contacts if it is
 * the account's own, a notice if it isn't a UUID, or else the question. Confirming calls the
 * server, starts a refresh of the friendships and replaces this page with the room or the
 * contacts. An unknown person and a final refusal by the server end at the same notice.
 */
import { useQuery } from '@tanstack/react-query';
import { Redirect, useLocalSearchParams, useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/api/api';
import { accountName } from '@/api/records/people';
import { SignedInPage } from '@/auth/SignedInPage';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { readFailure } from '@/lib/failure';
import { isUuid } from '@/lib/isUuid';
import { isStillLoading } from '@/lib/queryStatus';
import { text } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { refetchFriendships } from '@/people/friendQueries';
import { personQuery } from '@/people/personQuery';
import { ShareNotice } from '@/sharing/ShareNotice';
import { shareViewerT } from '@/sharing/texts/shareTexts';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { LinkButton } from '@/ui/controls/LinkButton';
import { useAttempt } from '@/ui/controls/useAttempt';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CONTACTS_COPY } from './contactsCopy';

const CONTACTS = asHref('/contacts');

export function UserInviteRoute() {
  const { ui } = useTheme();
  const { top, right, bottom, left } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left };
  const { addPeople } = useCopy(CONTACTS_COPY);
  // A parameter that can't be read as text becomes '', so that the comparison and the return path
  // below have a string to work with.
  const uid = text(useLocalSearchParams().uid) ?? '';
  return (
    <View style={[ui.screen, insets]}>
      <ScreenHeader title={addPeople} divider={false} />
      <SignedInPage returnTo={`/web/add/u/${uid}`}>
        {({ id }) => {
          // The same UUID can be written in capitals or small letters, so both sides are lowered.
          // Somebody who opens their own link goes straight to the contacts instead of being asked
          // to befriend themselves.
          if (uid.toLowerCase() === id.toLowerCase()) return <Redirect href={CONTACTS} />;
          // The key holds both ids, so another account or another link mounts a fresh
          // `Invitation`. Otherwise `isDead` or an error would carry over from the one before.
          return isUuid(uid) ? <Invitation key={`${id} ${uid}`} ownerId={id} uid={uid} /> : <DeadLink />;
        }}
      </SignedInPage>
    </View>
  );
}

/** Asks before adding a friend, because any web page can open this link. */
function Invitation({ ownerId, uid }: { ownerId: string; uid: string }) {
  const { t } = useTranslation();
  const { ui, colors } = useTheme();
  const { addPeople } = useCopy(CONTACTS_COPY);
  const router = useRouter();
  const { isFocused } = useNavigation();
  const [isDead, setDead] = useState(false);
  const { busy, error, attempt } = useAttempt();
  const person = useQuery(personQuery(ownerId, uid));

  // Before the person is loaded there is no user, and the empty object lets `accountName` run all
  // the same.
  const userName = accountName(person.data?.user ?? {});

  const befriend = () =>
    attempt(
      async () => {
        const { room_id } = await api.befriendViaUser(uid);
        // This isn't awaited, so moving on to the room doesn't wait for the new lists.
        void refetchFriendships();
        // The user may have left while the call ran, and replacing the route now would pull them
        // away from where they are. `isFocused` is called here, after the wait, to get the current
        // answer and not the one from the last render.
        if (!isFocused()) return;
        // Replacing keeps the answered invitation out of the way of Back. An answer without a room
        // leads to the contacts.
        router.replace(room_id ? asHref({ pathname: '/rooms/[rid]', params: { rid: room_id } }) : CONTACTS);
      },
      (failure) => {
        // A failure with no status, with 429 or with 503 gives a message and leaves the button for
        // another try, while 403 turns the page into the notice.
        const { status } = readFailure(failure);
        // After a lost connection, 429 or a server error, another try may succeed. Any other status means
        // that the link is dead.
        if (!status || status === 429 || status >= 500) return userErrorMessage(failure);
        // Nothing sets this back, so the notice stays for as long as this invitation is mounted.
        // It takes the place of the whole page, hence no message is returned.
        setDead(true);
        return null;
      },
    );

  // Other errors of this query don't count as a dead link, only a 404 does.
  if (isDead || readFailure(person.error).status === 404) return <DeadLink />;
  if (isStillLoading(person)) {
    return (
      <View style={ui.centered}>
        <LateSpinner after={200} />
      </View>
    );
  }
  // Without a name the account name moves up into the title, and the line below is left out
  // because it would repeat it. With both, the name is the title and the account name stands under
  // it.
  const title = person.data?.user?.name || userName;
  return (
    <CenteredPage icon="person-add-outline" title={title}>
      {title !== userName && userName !== '' && (
        <Text style={[styles.userName, { color: colors.textDim }]}>{userName}</Text>
      )}
      <ErrorLine text={error} />
      <AccountButton label={addPeople} loading={busy} onPress={() => void befriend()} />
      <LinkButton label={t('common.cancel')} onPress={() => router.replace(CONTACTS)} />
    </CenteredPage>
  );
}

function DeadLink() {
  const { t, i18n } = useTranslation();
  const router = useRouter();
  return (
    <ShareNotice
      icon="link-outline"
      title={shareViewerT(i18n.language).gone}
      actionLabel={t('roomChat.friends')}
      onAction={() => router.replace(CONTACTS)}
    />
  );
}

const styles = StyleSheet.create({ userName: { marginTop: -space.sm, marginBottom: space.md } });
