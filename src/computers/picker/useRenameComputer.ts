/*
 * Drives the prompt for renaming a computer. `start` stores the target, which makes the prompt
 * visible, and `submit` sends the new name, then updates the cached list and the stored
 * selections. The prompt closes once that is done.
 */
import { useState } from 'react';
import { api } from '@/api/api';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { ApiError } from '@/api/request/apiError';
import { useAttempt } from '@/ui/controls/useAttempt';
import { editComputers } from '../computerQueries';
import { useComputersCopy } from '../computersCopy';
import { renameDeviceSelections } from '../run-location/localDeviceSelection';

export function useRenameComputer(ownerId: string) {
  const copy = useComputersCopy();
  const [device, setDevice] = useState<LocalDevice | null>(null);
  // Only a reserved name gets its own message; other failures share a general one.
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    failure instanceof ApiError && failure.code === 'NAME_RESERVED' ? copy.nameReserved : copy.renameFailed,
  );

  async function submit(enteredName: string) {
    if (!device) return;
    const { device_id, name: oldName } = device;
    const isDone = await attempt(async () => {
      // An unchanged name counts as done: the prompt closes without a request.
      if (enteredName === oldName) return;
      const answer = await api.renameLocalDevice(device_id, enteredName, { ownerId });
      // The name in the answer wins over the entered one, so the list shows what the server
      // reports.
      const name = answer?.name ?? enteredName;
      editComputers(ownerId, (devices) =>
        devices.map((listed) => (listed.device_id === device_id ? { ...listed, name } : listed)),
      );
      void renameDeviceSelections(device_id, name);
    });
    if (isDone) setDevice(null);
  }
  return {
    start(target: LocalDevice) {
      setError(null);
      setDevice(target);
    },
    prompt: {
      visible: device !== null,
      title: copy.renameTitle,
      initialValue: device?.name ?? '',
      confirmLabel: copy.save,
      maxLength: 40,
      busy,
      error: error ?? undefined,
      onSubmit: (name: string) => void submit(name),
      // Ignored while a request is running, so its outcome can still be shown.
      onClose: () => !busy && setDevice(null),
    },
  };
}
