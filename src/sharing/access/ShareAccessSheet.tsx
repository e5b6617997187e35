/*
 * Shows the sharing panel for one chat, file or app of the signed-in user. Each mounted panel
 * creates one ShareSheet store and starts it in an effect; the components below subscribe to
 * slices of its state and change it through actions that take the sheet. While the state holds a
 * picker, the friend picker takes the place of the body; the question about going public and the
 * short notice stay mounted beside either. Closing runs through requestClose, which saves first
 * and calls the host's onClose only if nothing went wrong.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Ionicons } from '@/ui/icons/Ionicons';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PanelFailure, PanelLoading } from '../parts/PanelNotes';
import { SharePanel } from '../parts/SharePanel';
import { FriendPickerPage } from '../people/FriendPickerPage';
import { HistorySwitch } from '../people/HistorySwitch';
import { fmtShare } from '../texts/shareTexts';
import { usePanelTexts } from '../texts/usePanelTexts';
import { closePicker, makePublic, shareWithPicked } from './choices';
import { requestClose } from './linkActions';
import { loadShare, startShareSheet } from './loadShare';
import { SharedItemCard } from './SharedItemCard';
import { SharedPeople } from './SharedPeople';
import { ShareTiles } from './ShareTiles';
import { isBusy, shareTitle, shownMembers } from './shareSelectors';
import {
  createShareSheet,
  type ExportFile,
  type FriendPicker,
  type ShareHost,
  type ShareSheet,
  type ShareSubject,
} from './shareSheet';
import { VersionRow } from './VersionRow';
import { VisibilityChoices } from './VisibilityChoices';

/**
 * Upper limit only: the body keeps the height of short content, shrinks when the panel has less
 * room, and scrolls beyond that.
 */
const BODY_HEIGHT = 640;

type ShareAccessSheetProps = {
  subject: ShareSubject | null;
  fallbackTitle?: string | null;
  onClose: () => void;
  onLeave?: () => void;
  onExport?: ExportFile;
};

/**
 * Renders nothing without a subject or a signed-in user, so a host can hide the panel by passing a
 * null subject.
 */
export function ShareAccessSheet({ subject, fallbackTitle, ...host }: ShareAccessSheetProps) {
  const { user } = useAuth();
  if (!subject || !user) return null;
  // A chat needs both ids, because two messages of one conversation must not end up in the same
  // panel state. The result goes into the key below, so another user, kind or item mounts a new
  // OpenSheet with a new store.
  const item =
    subject.kind === 'chat' ? `${subject.conversationId} ${subject.messageId}` : subject.resourceId;
  return (
    <OpenSheet
      key={`${user.id} ${subject.kind} ${item}`}
      subject={subject}
      ownerId={user.id}
      host={{ ...host, fallbackTitle: fallbackTitle ?? '' }}
    />
  );
}

type OpenSheetProps = { subject: ShareSubject; ownerId: string; host: ShareHost };

function OpenSheet({ subject, ownerId, host }: OpenSheetProps) {
  const texts = usePanelTexts();
  const queries = useQueryClient();
  // The store outlives single renders, but the host's callbacks and fallback title can change with
  // each one. Reading them through this ref gives sheet.host() the newest values; capturing host
  // directly would freeze those of the first render.
  const latestHost = useRef(host);
  latestHost.current = host;
  const [sheet] = useState(() =>
    createShareSheet(subject, { ownerId, queries, host: () => latestHost.current }),
  );
  // React uses what startShareSheet returns as the cleanup of this effect, so it runs on unmount.
  useEffect(() => startShareSheet(sheet), [sheet]);

  const ownTitle = sheet.state.use((state) => shareTitle(state, host));
  // An untitled chat gets a generic name. An untitled file or app keeps an empty title, and the
  // panel then shows the plain share heading.
  const title = ownTitle || (subject.kind === 'chat' ? texts.chatFallback : '');
  const picker = sheet.state.use((state) => state.picker);
  const isClosing = sheet.state.use((state) => state.isClosing);
  return (
    <SharePanel
      title={picker ? undefined : title ? fmtShare(texts.shareTitle, { title }) : texts.share}
      isClosing={isClosing}
      onClose={() => void requestClose(sheet)}
    >
      {picker ? <Picker sheet={sheet} picker={picker} /> : <Body sheet={sheet} title={title} />}
      <PublicQuestion sheet={sheet} />
      <Notice sheet={sheet} />
    </SharePanel>
  );
}

/**
 * Only the 'failed' state offers a retry; 'gone' and 'notHere' show a fixed text. Any load value
 * not handled here falls through to the full content.
 */
function Body({ sheet, title }: { sheet: ShareSheet; title: string }) {
  const { t } = useTranslation();
  const load = sheet.state.use((state) => state.load);
  const error = sheet.state.use((state) => state.error);
  if (load === 'loading') return <PanelLoading />;
  if (load === 'gone') return <PanelFailure text={t('files.fileDeleted')} />;
  if (load === 'notHere') return <PanelFailure text={t('settings.crossSiteNotHere')} />;
  if (load === 'failed') return <PanelFailure onRetry={() => loadShare(sheet)} />;
  return (
    <ScrollView
      style={styles.body}
      overScrollMode="never"
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
    >
      <SharedItemCard sheet={sheet} title={title} />
      <ShareTiles sheet={sheet} />
      <ErrorLine text={error} style={styles.error} />
      <VisibilityChoices sheet={sheet} />
      <SharedPeople sheet={sheet} />
      <VersionRow sheet={sheet} />
    </ScrollView>
  );
}

/**
 * Serves both kinds of picker. For members it also locks the people who have already joined and
 * adds the history switch; for grants the spread below receives false and adds no props.
 */
function Picker({ sheet, picker }: { sheet: ShareSheet; picker: FriendPicker }) {
  const texts = usePanelTexts();
  const state = sheet.state.use();
  const isForMembers = picker.for === 'members';
  // The order matters: the picker goes first, so that a refused close leaves the user on the panel
  // body. The contacts page is pushed only after requestClose has returned true, and through
  // afterSheetClose rather than directly.
  const addFriends = async () => {
    closePicker(sheet);
    if (!(await requestClose(sheet))) return;
    sheet.host().onLeave?.();
    afterSheetClose(() => pushPage('/contacts'));
  };
  return (
    <FriendPickerPage
      ownerId={sheet.ownerId}
      needsNewFriend={picker.isFirstShare || isForMembers}
      initialIds={picker.initialIds}
      busy={isBusy(state)}
      error={state.error}
      onBack={() => closePicker(sheet)}
      onDone={(ids) => void shareWithPicked(sheet, ids)}
      onAddFriends={() => void addFriends()}
      {...(isForMembers && {
        lockedIds: shownMembers(state).map(({ user_id }) => user_id),
        lockedLabel: texts.joined,
        footer: (
          <HistorySwitch
            value={state.showsHistory}
            onChange={(showsHistory) => sheet.set({ showsHistory })}
          />
        ),
      })}
    />
  );
}

function PublicQuestion({ sheet }: { sheet: ShareSheet }) {
  const texts = usePanelTexts();
  const question = sheet.state.use((state) => state.publicQuestion);
  const canHavePassword = sheet.state.use(({ record }) => record?.password_supported === true);
  // A wish for a password counts only if the record supports one. With wantsPassword true in the
  // question but password_supported missing, this is false, the checkbox is absent and the button
  // reads publicOk.
  const wantsPassword = canHavePassword && question?.wantsPassword === true;
  return (
    <ConfirmSheet
      visible={question !== null}
      title={texts.publicTitle}
      check={
        canHavePassword
          ? {
              label: texts.needPassword,
              checked: wantsPassword,
              onChange: (checked) => sheet.set({ publicQuestion: { wantsPassword: checked } }),
            }
          : undefined
      }
      confirmLabel={wantsPassword ? texts.ok : texts.publicOk}
      fitLabels={[texts.ok, texts.publicOk]}
      destructive={false}
      onClose={() => sheet.set({ publicQuestion: null })}
      onConfirm={() => void makePublic(sheet, wantsPassword)}
    />
  );
}

/**
 * The outer live region stays mounted while the notice is empty, so that screen readers notice the
 * text when it appears. Its layer lies over the top of the panel but ignores touches.
 */
function Notice({ sheet }: { sheet: ShareSheet }) {
  const { colors } = useTheme();
  const notice = sheet.state.use((state) => state.notice);
  return (
    <View accessibilityLiveRegion="polite" style={styles.noticeLayer}>
      {notice !== '' && (
        <View style={[styles.notice, { backgroundColor: colors.ink }]}>
          <Ionicons name="checkmark" size={16} color={colors.onInk} />
          <Text numberOfLines={2} style={[styles.noticeText, { color: colors.onInk }]}>
            {notice}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1, maxHeight: BODY_HEIGHT },
  error: { marginTop: 14, marginBottom: 0 },
  noticeLayer: {
    position: 'absolute',
    top: 12,
    left: 16,
    right: 16,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    paddingVertical: 9,
    borderRadius: 20,
    boxShadow: '0 4px 14px rgba(0,0,0,0.18)',
  },
  noticeText: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
