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
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { useToast } from '@/ui/toast/ToastProvider';
import { withOtherSize, withPicked } from './editFiles';
import { useOwnerCopy } from './ownerCopy';
import { VersionChip } from './VersionChip';

const LONGEST_WISH = 2000;
const FOOT = 12;

type EditPanelProps = { app: MyApp; onSent: () => void; onRestored: () => Promise<unknown> };

export function EditPanel({ app, onSent, onRestored }: EditPanelProps) {
  const { t, i18n } = useTranslation();
  const copy = useOwnerCopy();
  const toast = useToast();
  const { user } = useAuth();
  const insets = useSafeAreaInsets();
  const column = useColumn(READING_WIDTH);
  const isTyping = useKeyboardVisible();
  const choice = useChatSelection(app.origin_conversation_id);
  const [kept] = useState(() =>
    createStore<Draft>(readComposerDraft(user?.id, draftOf(app)) ?? emptyDraft()),
  );
  const draft = kept.use();
  const [isAdding, setAdding] = useState(false);
  const [isSending, setSending] = useState(false);
  const [ignite, setIgnite] = useState(0);

  const change = (next: Partial<Draft>) => {
    kept.set({ ...kept.get(), ...next });
    keepComposerDraft(user?.id, draftOf(app), kept.get());
  };
  const add = (files: readonly PickedFile[]) => change({ files: withPicked(kept.get().files, files) });
  const pick = (open: () => Promise<PickedFile[]>) =>
    afterSheetClose(() => {
      pickFor(draftOf(app), open).then(add, (failure) => toast.error(failure));
    });
  useLostPick(draftOf(app), add);
  async function send(text = draft.text) {
    if (isSending || (!text.trim() && !draft.files.length)) return;
    const { model, effort, settled, bot } = choice;
    const selection = settled && !bot ? { model, effort } : null;
    const sent = kept.get();
    setSending(true);
    try {
      const target = { ...app, url: app.app_url };
      await requestImproveAppAndSend(target, i18n.language, text, draft.files, selection);
      // If the user has typed meanwhile, the new text stays in the field.
      if (kept.get() === sent) change(emptyDraft());
      onSent();
    } catch {
      toast.show(t('appModeration.failed'), 'error');
    } finally {
      setSending(false);
    }
  }

  const isUltra = chatEffort(choice.effort, choice.model) === 'ultra';
  return (
    <View style={[styles.panel, column, { paddingBottom: FOOT + (isTyping ? 0 : insets.bottom) }]}>
      <VersionChip app={app} onRestored={onRestored} />
      <LibraryComposer
        place={draftOf(app)}
        controls={{
          placeholder: t('apps.improvePlaceholder'),
          sendLabel: t('chat.sendA11y'),
          holdLabel: t('capture.holdToTalk'),
          holdHint: '',
        }}
        tapToRecord
        autoFocus
        busy={isSending}
        maxLength={LONGEST_WISH}
        draft={draft.text}
        onChange={(text) => change({ text })}
        onSubmit={(text) => void send(text)}
        attachments={draft.files}
        onAdd={() => setAdding(true)}
        onFiles={add}
        onFilesLost={() => toast.show(t('chat.attachmentFailed'), 'error')}
        onRemoveAttachment={(index) => change({ files: draft.files.filter((_, place) => place !== index) })}
        onToggleOriginal={() => change({ files: withOtherSize(draft.files) })}
        ultra={isUltra ? { ignite } : undefined}
        modelPicker={
          !choice.bot && (
            <ModelPicker
              compact
              model={choice.model}
              reasoningEffort={choice.effort}
              onModeChange={choice.choose}
              onIgnite={() => setIgnite(Date.now())}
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
            onPress: () => pick(() => pickImagesFromLibrary({ includeVideos: true })),
          },
          { label: copy.files, icon: 'document-outline', onPress: () => pick(pickDocuments) },
        ]}
      />
    </View>
  );
}

const draftOf = ({ id }: MyApp) => `app:${id}`;

const styles = StyleSheet.create({ panel: { paddingHorizontal: 12, paddingTop: 8, gap: 4 } });
