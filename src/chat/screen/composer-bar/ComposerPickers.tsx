import { useQuery } from '@tanstack/react-query';
import { chooseSkill, openPicker, toggleConnector } from '@/chat/draft/atMenuActions';
import { onAllPhotos, onCamera, onFiles, removeStagedAsset } from '@/chat/draft/attachmentActions';
import { closePage, usePageOpen } from '@/chat/draft/composerPages';
import { addPicked } from '@/chat/draft/pickedFiles';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { useCallOffers } from '@/chat/voice/callOffers';
import { startOrShowCall } from '@/chat/voice/startCall';
import { startVideoCall } from '@/chat/voice/startVideoCall';
import { AddToChatSheet } from '@/composer/add-sheet/AddToChatSheet';
import { ComposerPickerSheet } from '@/composer/picker-sheet/ComposerPickerSheet';
import { CHAT_MAX_PHOTOS } from '@/files/pickedFile';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { connectorListQuery, skillListQuery } from '@/skills/skillQueries';
import { CallVoicePicker } from './CallVoicePicker';

export const ComposerPickers = () => (
  <>
    <AddSheet />
    <SkillPicker />
    <ConnectorPicker />
    <CallVoicePicker />
  </>
);

function AddSheet() {
  const chat = useChat();
  const { t } = useTranslation();
  const visible = usePageOpen(chat, 'add');
  const files = chat.draft.use((draft) => draft.files);
  const skill = chat.draft.use((draft) => draft.skill?.name);
  const connectors = chat.draft.use((draft) => draft.mentionChips.length);
  const isGuest = chat.memberRole.use(isGuestRole);
  const offers = useCallOffers();
  const isNew = chat.conversationId.use((id) => id === NEW_CHAT);
  const showError = (text: string) => chat.surroundings.toast.show(text, 'error');
  return (
    <AddToChatSheet
      visible={visible}
      onClose={() => closePage(chat, 'add')}
      selectedIds={files.flatMap(({ mediaLibraryId }) => mediaLibraryId ?? [])}
      selectedCount={files.length}
      maxSelected={CHAT_MAX_PHOTOS}
      onAdd={(file) => addPicked(chat, [file])}
      onRemove={(libraryId) => removeStagedAsset(chat, libraryId)}
      onLimit={() => showError(t('chat.tooMany', { max: CHAT_MAX_PHOTOS }))}
      onError={() => showError(t('chat.attachmentFailed'))}
      onCamera={() => onCamera(chat)}
      onAllPhotos={() => onAllPhotos(chat)}
      onFiles={() => onFiles(chat)}
      onSkills={isGuest ? undefined : () => openPicker(chat, 'skills')}
      skillLabel={skill}
      onVoiceCall={offers.voice && !isNew ? () => startOrShowCall(chat, offers) : undefined}
      onVideoCall={offers.video && !isNew ? () => void startVideoCall(chat, offers) : undefined}
      onConnectors={isGuest ? undefined : () => openPicker(chat, 'connectors')}
      connectorsCount={connectors}
    />
  );
}

function SkillPicker() {
  const chat = useChat();
  const visible = usePageOpen(chat, 'skills');
  const chosen = chat.draft.use((draft) => draft.skill?.id);
  const list = useQuery({ ...skillListQuery(chat.user.id), enabled: visible });
  return (
    <ComposerPickerSheet
      kind="skills"
      visible={visible}
      skills={list.data?.skills ?? undefined}
      categories={list.data?.categories ?? undefined}
      selectedIds={chosen ? [chosen] : []}
      loading={list.isLoading}
      error={hasLoadFailed(list)}
      onRetry={() => void list.refetch()}
      onClose={() => closePage(chat, 'skills')}
      onSkill={(skill) => chooseSkill(chat, skill)}
    />
  );
}

function ConnectorPicker() {
  const chat = useChat();
  const visible = usePageOpen(chat, 'connectors');
  const chosen = chat.draft.use((draft) => draft.mentionChips);
  const list = useQuery({ ...connectorListQuery(chat.user.id), enabled: visible });
  return (
    <ComposerPickerSheet
      kind="connectors"
      visible={visible}
      sources={list.data?.platforms ?? undefined}
      selectedIds={chosen.map(({ id }) => id)}
      loading={list.isLoading}
      error={hasLoadFailed(list)}
      onRetry={() => void list.refetch()}
      onClose={() => closePage(chat, 'connectors')}
      onSource={(source) => toggleConnector(chat, source)}
    />
  );
}
