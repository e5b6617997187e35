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
  onChosen?: () => void;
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
  const [removing, setRemoving] = useState<string | null>(null);
  const [isAdding, setAdding] = useState(false);

  const leaveFor = (step: () => void) => {
    onClose();
    afterSheetClose(step);
  };
  const removeNow = async ({ device_id }: LocalDevice) => {
    if (removing) return;
    setRemoving(device_id);
    await remove(device_id);
    setRemoving(null);
  };
  const { places, away } = pickerPlaces({
    computers,
    removing,
    steps: {
      openCloud: onOpenCloudComputer && (() => leaveFor(onOpenCloudComputer)),
      openDevice: onOpenDevice && ((device) => leaveFor(() => onOpenDevice(device))),
      rename: (device) => leaveFor(() => startRename(device)),
      remove: (device) => void removeNow(device),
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
        away={away}
        note={computers.note ?? undefined}
        loading={computers.isLoading}
        onRetry={computers.retry}
        onClose={onClose}
        actions={[
          {
            key: 'add',
            icon: 'add',
            label: copy.add,
            disabled: computers.reaching !== null,
            onPress: () => leaveFor(() => setAdding(true)),
          },
        ]}
      />
      <PromptSheet {...prompt} />
      <UseOnComputerSheet visible={isAdding} onClose={() => setAdding(false)} />
    </>
  );
}
