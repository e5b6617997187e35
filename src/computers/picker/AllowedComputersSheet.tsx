/*
 * Lets the user tick the computers that a chat may use, and also open, rename, remove or add one.
 * The hooks supply the list and the operations, `pickerPlaces` turns them into rows, and
 * `ComputerPickerSheet` draws these. Removing happens with the sheet open, whereas the actions
 * that lead to another sheet or screen close it first.
 */
import { useState } from 'react';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { useComputersCopy } from '../computersCopy';
import { UseOnComputerSheet } from '../linking/UseOnComputerSheet';
import { useRemoveComputer } from '../linking/useRemoveComputer';
import { ComputerPickerSheet } from './ComputerPickerSheet';
import { pickerPlaces } from './pickerPlaces';
import { useAllowedComputers } from './useAllowedComputers';
import { useRenameComputer } from './useRenameComputer';

type AllowedComputersSheetProps = {
  visible: boolean;
  /** Conversation id, or the draft key of a new chat. */
  chatKey: string;
  onClose: () => void;
  /** Called whenever the user has ticked or unticked a computer. */
  onChosen?: () => void;
  /**
   * Without this or `onOpenDevice`, the matching open action is handed on as undefined.
   */
  onOpenCloudComputer?: () => void;
  onOpenDevice?: (device: LocalDevice) => void;
};

export function AllowedComputersSheet(props: AllowedComputersSheetProps) {
  const { visible, chatKey, onClose, onChosen, onOpenCloudComputer, onOpenDevice } = props;
  const { t, i18n } = useTranslation();
  const copy = useComputersCopy();
  const ownerId = useAuth().user?.id ?? '';
  const computers = useAllowedComputers({ chatKey, isOpen: visible, language: i18n.language, onChosen });
  const remove = useRemoveComputer(ownerId);
  const { start: startRename, prompt } = useRenameComputer(ownerId);
  const [removingId, setRemovingId] = useState<string | null>(null);
  const [isAdding, setAdding] = useState(false);

  // Requests the close first and leaves the action to `afterSheetClose`, so that the next sheet or
  // screen doesn't compete with this one. The component must stay mounted once `visible` is false,
  // because the sheet for adding depends on state kept here.
  const closeAndThen = (action: () => void) => {
    onClose();
    afterSheetClose(action);
  };
  // One removal at a time: further requests are ignored while an id is set. The id also goes to
  // `pickerPlaces`, so the rows can reflect the running removal.
  const removeDevice = async ({ device_id }: LocalDevice) => {
    if (removingId) return;
    setRemovingId(device_id);
    await remove(device_id);
    setRemovingId(null);
  };
  const { places, offline } = pickerPlaces({
    computers,
    removingId,
    actions: {
      openCloud: onOpenCloudComputer && (() => closeAndThen(onOpenCloudComputer)),
      openDevice: onOpenDevice && ((device) => closeAndThen(() => onOpenDevice(device))),
      // The prompt is rendered beside the picker, not inside it, and can therefore appear after
      // the picker has closed.
      rename: (device) => closeAndThen(() => startRename(device)),
      remove: (device) => void removeDevice(device),
    },
    copy,
    t,
  });
  return (
    <>
      <ComputerPickerSheet
        multiple
        visible={visible}
        title={t('chat.aiComputers')}
        places={places}
        offline={offline}
        note={computers.note ?? undefined}
        loading={computers.isLoading}
        onRetry={computers.retry}
        onClose={onClose}
        actions={[
          {
            key: 'add',
            icon: 'add',
            label: copy.add,
            disabled: computers.connectingId !== null,
            onPress: () => closeAndThen(() => setAdding(true)),
          },
        ]}
      />
      <PromptSheet {...prompt} />
      <UseOnComputerSheet visible={isAdding} onClose={() => setAdding(false)} />
    </>
  );
}
