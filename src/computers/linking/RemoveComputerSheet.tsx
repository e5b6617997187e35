import { useRef, useState } from 'react';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useComputersCopy } from '../computersCopy';
import { useRemoveComputer } from './useRemoveComputer';

const LONGEST_NAME = 60;

export type ComputerToRemove = Pick<LocalDevice, 'device_id' | 'name'>;

type RemoveComputerSheetProps = {
  /** Null: nothing is asked. */
  device: ComputerToRemove | null;
  ownerId: string;
  onClose: () => void;
  onRemoved?: (deviceId: string) => void;
};

/** Asks before a computer is unlinked. */
export function RemoveComputerSheet({ device, ownerId, onClose, onRemoved }: RemoveComputerSheetProps) {
  const { t } = useTranslation();
  const copy = useComputersCopy();
  const remove = useRemoveComputer(ownerId);
  const [isBusy, setBusy] = useState(false);
  // The sheet keeps its words while it goes.
  const last = useRef(device);
  if (device) last.current = device;

  const agree = async () => {
    if (!device || isBusy) return;
    setBusy(true);
    const isGone = await remove(device.device_id);
    setBusy(false);
    if (!isGone) return;
    onRemoved?.(device.device_id);
    onClose();
  };
  const name = cutText(last.current?.name || t('computer.myComputer'), LONGEST_NAME);
  return (
    <ConfirmSheet
      visible={device !== null}
      title={copy.removeTitle(name)}
      message={copy.removeBody}
      onClose={() => !isBusy && onClose()}
      actions={[
        { label: copy.cancel, disabled: isBusy, onPress: onClose },
        {
          label: copy.remove,
          primary: true,
          destructive: true,
          disabled: isBusy,
          onPress: () => void agree(),
        },
      ]}
    />
  );
}
