/*
 * Shows the composer in which an owner writes a change request for an app, with a version chip
 * above it and a menu for adding files. Text and files live in one draft store; each edit goes
 * through `changeDraft`, which also keeps the draft under the app's key, so that the next mount
 * can start from it. Sending hands the draft and perhaps a model choice to the chat request, and
 * empties the draft only after that has succeeded. The draft, the composer and the file picks
 * share the key from `draftKey`.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { useAuth } from '@/auth/AuthProvider';
import { useChatSelection } from '@/chat/model-and-computer/useChatSelection';
import { requestImproveAppAndSend } from '@/chat/requests/appRequests';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { pickDocuments, pickImagesFromLibrary } from '@/composer/attachments/pickers';
import { keepComposerDraft, readComposerDraft } from '@/composer/drafts/composerDrafts';
import { type Draft, emptyDraft } from '@/composer/drafts/draft';
import { LibraryComposer } from '@/composer/library-composer/LibraryComposer';
import { ModelPicker } from '@/composer/model-picker/ModelPicker';
import { chatEffort } from '@/conversations/models/chatModels';
import type { PickedFile } from '@/files/pickedFile';
import { useTranslation } from '@/i18n/translation';
import { createStore } from '@/lib/store';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { withAddedFiles, withOriginalSizeToggled } from './editFiles';
import { useOwnerCopy } from './ownerCopy';
import { VersionChip } from './VersionChip';

const MAX_REQUEST_LENGTH = 2000;
/**
 * Added to the safe area's bottom inset, which is left out while the keyboard is visible: with an
 * inset of 34 the padding is 46, and 12 while typing.
 */
const BOTTOM_PADDING = 12;

type EditPanelProps = { app: MyApp; onSent: () => void; onRestored: () => Promise<unknown> };

/** Here the owner tells the assistant what to change in the app, or restores an older version. */
export function EditPanel({ app, onSent, onRestored }: EditPanelProps) {
  const { t, i18n } = useTranslation();
  const copy = useOwnerCopy();
  const toast = useToast();
  const { user } = useAuth();
  const insets = useSafeAreaInsets();
  const column = useColumn(READING_WIDTH);
  const isTyping = useKeyboardVisible();
  // Tied to the conversation the app came from, so the model and effort shown here are those of
  // that chat.
  const selection = useChatSelection(app.origin_conversation_id);
  // The initializer runs on mount only: the store starts from the kept draft, or from an empty
  // one, and is what the panel reads from then on.
  const [draftStore] = useState(() =>
    createStore<Draft>(readComposerDraft(user?.id, draftKey(app)) ?? emptyDraft()),
  );
  const draft = draftStore.use();
  const [isAdding, setAdding] = useState(false);
  const [isSending, setSending] = useState(false);
  /** When the user chose the highest effort; the composer then plays an animation. */
  const [ignitedAt, setIgnitedAt] = useState(0);

  // Merges into `draftStore.get()` and not into the rendered `draft`, so two changes before the
  // next render don't overwrite each other. Every call makes a new object, on which the comparison
  // in `send` relies.
  const changeDraft = (next: Partial<Draft>) => {
    draftStore.set({ ...draftStore.get(), ...next });
    keepComposerDraft(user?.id, draftKey(app), draftStore.get());
  };
  // Reads the files at the time of the call, because a pick can end long after the render that
  // started it.
  const addFiles = (files: readonly PickedFile[]) =>
    changeDraft({ files: withAddedFiles(draftStore.get().files, files) });
  // The picker is opened through `afterSheetClose`, as the press comes from the menu sheet. The
  // key given to `pickFor` has to be the one given to `useLostPick` below. A failed pick leaves
  // the draft as it was.
  const pickFiles = (open: () => Promise<PickedFile[]>) =>
    afterSheetClose(() => {
      pickFor(draftKey(app), open).then(addFiles, (failure) => toast.error(failure));
    });
  // Files that were being picked when Android ended the app.
  useLostPick(draftKey(app), addFiles);

  // The composer passes its own text; without an argument the rendered draft's text is sent.
  async function send(text = draft.text) {
    // Files alone are enough for a request, but blank text without files is not: '  ' sends
    // nothing unless something is attached.
    if (isSending || (!text.trim() && !draft.files.length)) return;
    const { model, effort, settled, isBotChat } = selection;
    // Kept to compare by identity after the wait. An edit in the meantime, even one that only adds
    // a file, puts another object into the store.
    const sent = draftStore.get();
    setSending(true);
    try {
      // The request expects the address as `url`, while the app carries it as `app_url`.
      const target = { ...app, url: app.app_url };
      // While the chat's model is unknown, and for chats with a bot, the server chooses the model.
      const modelChoice = settled && !isBotChat ? { model, effort } : null;
      await requestImproveAppAndSend(target, i18n.language, text, draft.files, modelChoice);
      // If the user has typed meanwhile, the new text stays in the field.
      if (draftStore.get() === sent) changeDraft(emptyDraft());
      // Runs after each successful request, also when newer text has stayed in the field.
      onSent();
    } catch {
      // The draft hasn't been cleared at this point, so the user can send it again.
      toast.show(t('appModeration.failed'), 'error');
    } finally {
      // Runs after success and failure alike; otherwise the composer would stay busy and `send`
      // would return at its first check.
      setSending(false);
    }
  }

  // Compares what `chatEffort` makes of the effort for this model, not the raw selection.
  const isUltra = chatEffort(selection.effort, selection.model) === 'ultra';
  return (
    <View style={[styles.panel, column, { paddingBottom: BOTTOM_PADDING + (isTyping ? 0 : insets.bottom) }]}>
      <VersionChip app={app} onRestored={onRestored} />
      <LibraryComposer
        composerId={draftKey(app)}
        controls={{
          placeholder: t('apps.improvePlaceholder'),
          sendLabel: t('chat.sendA11y'),
          holdLabel: t('capture.holdToTalk'),
          holdHint: '',
        }}
        tapToRecord
        autoFocus
        busy={isSending}
        maxLength={MAX_REQUEST_LENGTH}
        draft={draft.text}
        onChange={(text) => changeDraft({ text })}
        onSubmit={(text) => void send(text)}
        attachments={draft.files}
        onAdd={() => setAdding(true)}
        onFiles={addFiles}
        onFilesLost={() => toast.show(t('chat.attachmentFailed'), 'error')}
        onRemoveAttachment={(index) =>
          changeDraft({ files: draft.files.filter((_, place) => place !== index) })
        }
        onToggleOriginal={() => changeDraft({ files: withOriginalSizeToggled(draft.files) })}
        ultra={isUltra ? { ignite: ignitedAt } : undefined}
        modelPicker={
          !selection.isBotChat && (
            <ModelPicker
              compact
              model={selection.model}
              reasoningEffort={selection.effort}
              onModeChange={selection.choose}
              onIgnite={() => setIgnitedAt(Date.now())}
            />
          )
        }
      />
      <SheetMenu
        visible={isAdding}
        onClose={() => setAdding(false)}
        items={[
          {
            label: copy.media,
            icon: 'image-outline',
            onPress: () => pickFiles(() => pickImagesFromLibrary({ includeVideos: true })),
          },
          { label: copy.files, icon: 'document-outline', onPress: () => pickFiles(pickDocuments) },
        ]}
      />
    </View>
  );
}

/**
 * An app with the id 42 gets `app:42`. Changing the format would leave drafts kept under the old
 * key unread.
 */
const draftKey = ({ id }: MyApp) => `app:${id}`;

const styles = StyleSheet.create({ panel: { paddingHorizontal: 12, paddingTop: 8, gap: 4 } });
