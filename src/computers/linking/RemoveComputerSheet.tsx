import { useRef } from 'react';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useComputersCopy } from '../computersCopy';
import { useRemoveComputer } from './useRemoveComputer';

const MAX_NAME_LENGTH = 60;

export type ComputerToRemove = Pick<LocalDevice, 'device_id' | 'name'>;

type RemoveComputerSheetProps = {
  device: ComputerToRemove | null;
  ownerId: string;
  onClose: () => void;
  onRemoved?: (deviceId: string) => void;
};

export function RemoveComputerSheet({ device, ownerId, onClose, onRemoved }: RemoveComputerSheetProps) {
  const { t } = useTranslation();
  const copy = useComputersCopy();
  const remove = useRemoveComputer(ownerId);
  const { busy, run } = useOneAtATime();
  // `device` is already null while the sheet slides out, but its name must still be shown.
  const lastDevice = useRef(device);
  if (device) lastDevice.current = device;

  const confirmRemoval = async () => {
    if (!device || !(await run(() => remove(device.device_id)))) return;
    onRemoved?.(device.device_id);
    onClose();
  };
  const name = cutText(lastDevice.current?.name || t('computer.myComputer'), MAX_NAME_LENGTH);
  return (
    <ConfirmSheet
      visible={device !== null}
      title={copy.removeTitle(name)}
      message={copy.removeBody}
      onClose={() => !busy && onClose()}
      actions={[
        { label: copy.cancel, disabled: busy, onPress: onClose },
        {
          label: copy.remove,
          primary: true,
          destructive: true,
          disabled: busy,
          onPress: () => void confirmRemoval(),
        },
      ]}
    />
  );
}
