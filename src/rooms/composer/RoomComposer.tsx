/*
 * Draws the area where a room message is written: the quoted message, lost files, failed uploads,
 * the input and the sheet for adding things. The draft, the uploads and the delivery state live in
 * stores on the room, and the components here subscribe to them instead of passing copies around.
 * Changes go back through functions such as `changeRoomDraft`, `pickRoomFiles` and `removeStaged`,
 * and sending takes the room itself. A file and its upload are matched by the file's `uri`.
 */
import { StyleSheet, View } from 'react-native';
import { AddToChatSheet } from '@/composer/add-sheet/AddToChatSheet';
import { pickDocuments, pickImageFromCamera, pickImagesFromLibrary } from '@/composer/attachments/pickers';
import { LostFiles } from '@/composer/controls/LostFiles';
import { ReplyingToLine } from '@/composer/controls/ReplyingToLine';
import { withoutSentText } from '@/composer/drafts/sentText';
import { LibraryComposer } from '@/composer/library-composer/LibraryComposer';
import type { PickedFile } from '@/files/pickedFile';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { oneLine } from '@/lib/oneLine';
import { pushPage } from '@/navigation/openRoutes';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { changeRoomDraft } from '@/rooms/open-room/roomDraft';
import { useRoom } from '@/rooms/RoomContext';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { send, sendVoiceTake } from '@/rooms/sending/sendMessage';
import {
  pickRoomFiles,
  ROOM_MAX_FILES,
  removeStaged,
  retryUpload,
  showTooManyFiles,
  showUnreadableFile,
} from '@/rooms/sending/stagedFiles';
import { PillButton } from '@/ui/controls/PillButton';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAddSheet } from './useAddSheet';

type RoomComposerProps = { active: boolean; onSpeaking: (isSpeaking: boolean) => void };

export function RoomComposer({ active, onSpeaking }: RoomComposerProps) {
  const room = useRoom();
  const { t } = useTranslation();
  const copy = useCopy(ROOM_COPY);
  const column = useColumn(READING_WIDTH);
  const { text, files, lostFiles } = room.draft.use();
  const uploads = room.uploads.use();
  const isDelivering = room.delivering.use();
  const addSheet = useAddSheet();
  // One failed file is enough to block the composer, until that file is retried or removed.
  const hasFailed = files.some(({ uri }) => uploads.get(uri)?.status === 'failed');
  // A file without an upload entry has no status, so it counts as uploading too. A failure takes
  // precedence: with one file failed and another running, this is false and the composer is
  // blocked, not busy.
  const isUploading = !hasFailed && files.some(({ uri }) => uploads.get(uri)?.status !== 'done');
  // Behind two pages the room is frozen, so it wouldn't notice the end of the upload.
  const isInFront = room.isFocused.use();
  // Asks for "running", unlike `isUploading`, so a file that has no entry yet doesn't keep the
  // screen awake. A running upload does so even if another file has failed.
  useKeepAwakeWhile(isInFront && files.some(({ uri }) => uploads.get(uri)?.status === 'running'));
  // The composer reports a removed attachment by its index, so it must get the files in the
  // draft's own order. `pickRoomFiles` takes a function that delivers files, which is why files
  // that are already at hand are wrapped in one. Focusing the input closes the sheet, and typed
  // text passes through `withoutSentText` before it reaches the draft.
  return (
    <View style={[styles.block, column]}>
      <ReplyPreview />
      <LostFiles names={lostFiles} changeDraft={(change) => changeRoomDraft(room, change)} />
      {files.map(
        (file) => uploads.get(file.uri)?.status === 'failed' && <FailedUpload key={file.uri} file={file} />,
      )}
      <LibraryComposer
        composerId={`room:${room.id}`}
        inputRef={room.composerInput}
        tapToRecord
        sendOriginalAudio
        active={active}
        onSpeaking={onSpeaking}
        busy={isDelivering || isUploading}
        blocked={hasFailed}
        controls={{
          placeholder: copy.placeholder,
          sendLabel: copy.sendMsg,
          holdLabel: t('capture.holdToTalk'),
          holdHint: copy.slideCancel,
        }}
        draft={text}
        onChange={(typed) => changeRoomDraft(room, { text: withoutSentText(room.draft, typed) })}
        onSubmit={() => void send(room)}
        onSubmitVoice={(take) => void sendVoiceTake(room, take)}
        onFocus={addSheet.close}
        attachments={files}
        onAdd={addSheet.togglePlusPanel}
        onFiles={(files) => void pickRoomFiles(room, async () => files)}
        onFilesLost={() => showUnreadableFile(room)}
        onRemoveAttachment={(removedIndex) => removeStaged(room, (_, index) => index === removedIndex)}
      />
      <AddSheet isOpen={addSheet.isOpen} onClose={addSheet.close} />
    </View>
  );
}

/**
 * `pickRoomFiles` needs a list. If the camera returns no photo, the list is empty.
 */
const pickPhoto = async () => {
  const photo = await pickImageFromCamera();
  return photo ? [photo] : [];
};

/** Photos that are picked as files are sent unchanged, with their metadata. */
const pickUnchangedFiles = async () => (await pickDocuments()).map((file) => ({ ...file, original: true }));

/**
 * Connects the sheet to the same draft as the composer, so files added in either place count
 * towards one limit. Files without a library id are left out of `selectedIds` but not of the
 * count: two library photos and one document give two ids and a count of 3. Removing works by
 * library id here, whereas the composer removes by index.
 */
function AddSheet({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const room = useRoom();
  const { t } = useTranslation();
  const files = room.draft.use((draft) => draft.files);
  return (
    <AddToChatSheet
      visible={isOpen}
      onClose={onClose}
      includeVideos={false}
      maxSelected={ROOM_MAX_FILES}
      selectedIds={files.flatMap(({ mediaLibraryId }) => mediaLibraryId ?? [])}
      selectedCount={files.length}
      onAdd={(file) => void pickRoomFiles(room, async () => [file])}
      onRemove={(libraryId) => removeStaged(room, ({ mediaLibraryId }) => mediaLibraryId === libraryId)}
      onLimit={() => showTooManyFiles(room)}
      onError={() => showUnreadableFile(room)}
      onCamera={() => pickRoomFiles(room, pickPhoto)}
      onAllPhotos={() =>
        pickRoomFiles(room, () => pickImagesFromLibrary({ includeVideos: false, limit: ROOM_MAX_FILES }))
      }
      onFiles={() => pickRoomFiles(room, pickUnchangedFiles)}
      onGift={{
        label: t('gifts.entry'),
        // Passes the room, while a gift card in the room opens the same page with the id of its
        // gift.
        onPress: () => pushPage({ pathname: '/gifts', params: { room: room.id } }),
      }}
    />
  );
}

/**
 * Cancelling changes `replyTo` alone, in the same way that typing changes only `text`. A quote
 * without a name is shown without the colon, and its text is brought onto one line to fit the row.
 */
function ReplyPreview() {
  const room = useRoom();
  const quote = room.draft.use(({ replyTo }) => replyTo);
  if (!quote) return null;
  return (
    <ReplyingToLine onCancel={() => changeRoomDraft(room, { replyTo: null })} style={styles.row}>
      {quote.name !== '' && <Text style={styles.name}>{`${quote.name}: `}</Text>}
      {oneLine(quote.text)}
    </ReplyingToLine>
  );
}

/**
 * Stands above the input for each file whose upload failed. Retrying needs just the `uri`, under
 * which the upload is stored. The row disappears as soon as the status is no longer "failed".
 */
function FailedUpload({ file }: { file: PickedFile }) {
  const room = useRoom();
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={[styles.fileName, { color: colors.textDim }]}>
        {shownFileName(file.name)}
      </Text>
      <Text
        numberOfLines={2}
        style={[styles.reason, { color: colors.textDim }]}
      >{`· ${t('chat.attachmentFailed')}`}</Text>
      <PillButton small quiet label={t('common.retry')} onPress={() => void retryUpload(room, file.uri)} />
    </View>
  );
}

/**
 * The file name gets at most 40% of the row, so a long one leaves room for the reason and the
 * retry button. The block may shrink if the screen is short of height.
 */
const styles = StyleSheet.create({
  block: { flexShrink: 1, paddingHorizontal: space.md, paddingTop: space.sm, paddingBottom: space.md },
  row: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.sm,
  },
  reason: { flex: 1, fontSize: 14, lineHeight: 20 },
  fileName: { maxWidth: '40%', fontSize: 14, lineHeight: 20 },
  name: { fontWeight: '600' },
});
