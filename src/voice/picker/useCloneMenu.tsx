import { useState } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { useCopy } from '@/i18n/useCopy';
import { useAttempt } from '@/ui/controls/useAttempt';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { voiceCallErrorText } from '../voices/voiceErrorText';
import type { VoiceCallClone } from '../voices/voiceList';
import { removeClone, renameClone } from './cloneChanges';
import { PICKER_COPY } from './pickerCopy';

const MAX_NAME_LENGTH = 20;

type OpenSheet = {
  sheet: 'menu' | 'rename' | 'delete';
  clone: VoiceCallClone;
  anchor?: MenuAnchor | null;
};

type CloneMenuProps = {
  onRemove: (clone: VoiceCallClone) => void;
  onFailure: (text: string) => void;
};

/** The menu of a cloned voice, and the dialogs that it opens. */
export function useCloneMenu({ onRemove, onFailure }: CloneMenuProps) {
  const copy = useCopy(PICKER_COPY);
  const userId = useAuth().user?.id ?? '';
  const [openSheet, setOpenSheet] = useState<OpenSheet | null>(null);
  const renaming = useAttempt((failure) => voiceCallErrorText(failure, copy.renameFailed));
  const close = () => setOpenSheet(null);
  const clone = openSheet?.clone;

  async function rename(name: string) {
    if (!clone) return;
    if (name === clone.name || (await renaming.attempt(() => renameClone(userId, clone, name)))) close();
  }
  function remove() {
    if (!clone) return;
    onRemove(clone);
    removeClone(userId, clone).catch((failure) => onFailure(voiceCallErrorText(failure, copy.removeFailed)));
  }
  const opener = (sheet: OpenSheet['sheet']) => () => {
    renaming.setError(null);
    afterSheetClose(() => clone && setOpenSheet({ sheet, clone }));
  };

  const statusText =
    clone?.status === 'failed'
      ? clone.error || copy.failed
      : clone?.status === 'training'
        ? copy.cloning
        : undefined;
  return {
    show: (clonedVoice: VoiceCallClone, anchor: MenuAnchor | null) =>
      setOpenSheet({ sheet: 'menu', clone: clonedVoice, anchor }),
    sheets: clone && (
      <>
        <SheetMenu
          visible={openSheet.sheet === 'menu'}
          anchor={openSheet.anchor}
          align="end"
          caption={statusText}
          items={[
            { label: copy.rename, icon: 'pencil-outline', onPress: opener('rename') },
            { label: copy.remove, icon: 'trash-outline', destructive: true, onPress: opener('delete') },
          ]}
          onClose={close}
        />
        <PromptSheet
          visible={openSheet.sheet === 'rename'}
          title={copy.renameTitle}
          initialValue={clone.name}
          placeholder={copy.namePlaceholder}
          confirmLabel={copy.save}
          maxLength={MAX_NAME_LENGTH}
          busy={renaming.busy}
          error={renaming.error ?? undefined}
          onSubmit={rename}
          onClose={() => renaming.busy || close()}
        />
        <ConfirmSheet
          visible={openSheet.sheet === 'delete'}
          title={copy.removeTitle}
          message={clone.name}
          messageLines={2}
          confirmLabel={copy.remove}
          onConfirm={remove}
          onClose={close}
        />
      </>
    ),
  };
}
