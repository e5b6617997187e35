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

const LONGEST_VOICE_NAME = 20;

type Shown = {
  sheet: 'menu' | 'rename' | 'delete';
  clone: VoiceCallClone;
  anchor?: MenuAnchor | null;
};

type CloneMenuProps = {
  onRemove: (clone: VoiceCallClone) => void;
  onFailure: (text: string) => void;
};

export function useCloneMenu({ onRemove, onFailure }: CloneMenuProps) {
  const copy = useCopy(PICKER_COPY);
  const userId = useAuth().user?.id ?? '';
  const [shown, setShown] = useState<Shown | null>(null);
  const renaming = useAttempt((failure) => voiceCallErrorText(failure, copy.renameFailed));
  const close = () => setShown(null);
  const clone = shown?.clone;

  async function rename(name: string) {
    if (!clone) return;
    if (name === clone.name || (await renaming.attempt(() => renameClone(userId, clone, name)))) close();
  }
  function remove() {
    if (!clone) return;
    onRemove(clone);
    removeClone(userId, clone).catch((failure) => onFailure(voiceCallErrorText(failure, copy.removeFailed)));
  }
  const open = (sheet: Shown['sheet']) => () => {
    renaming.setError(null);
    afterSheetClose(() => clone && setShown({ sheet, clone }));
  };

  const state =
    clone?.status === 'failed'
      ? clone.error || copy.failed
      : clone?.status === 'training'
        ? copy.cloning
        : undefined;
  return {
    show: (of: VoiceCallClone, anchor: MenuAnchor | null) => setShown({ sheet: 'menu', clone: of, anchor }),
    sheets: clone && (
      <>
        <SheetMenu
          visible={shown.sheet === 'menu'}
          anchor={shown.anchor}
          align="end"
          title={state}
          caption={state}
          items={[
            { label: copy.rename, icon: 'pencil-outline', onPress: open('rename') },
            { label: copy.remove, icon: 'trash-outline', destructive: true, onPress: open('delete') },
          ]}
          onClose={close}
        />
        <PromptSheet
          visible={shown.sheet === 'rename'}
          title={copy.renameTitle}
          initialValue={clone.name}
          placeholder={copy.namePlaceholder}
          confirmLabel={copy.save}
          maxLength={LONGEST_VOICE_NAME}
          busy={renaming.busy}
          error={renaming.error ?? undefined}
          onSubmit={rename}
          onClose={() => renaming.busy || close()}
        />
        <ConfirmSheet
          visible={shown.sheet === 'delete'}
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
