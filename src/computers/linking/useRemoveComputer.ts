import { api } from '@/api/api';
import { ignoreGone } from '@/api/request/lostAnswers';
import { useToast } from '@/ui/notices/useToast';
import { editComputers } from '../computerQueries';
import { useComputersCopy } from '../computersCopy';
import { forgetDeviceSelections } from '../run-location/localDeviceSelection';

export function useRemoveComputer(ownerId: string): (deviceId: string) => Promise<boolean> {
  const toast = useToast();
  const copy = useComputersCopy();
  return async (deviceId) => {
    try {
      await api.removeLocalDevice(deviceId, { ownerId }).catch(ignoreGone);
    } catch {
      toast.show(copy.removeFailed, 'error');
      return false;
    }
    editComputers(ownerId, (devices) => devices.filter(({ device_id }) => device_id !== deviceId));
    void forgetDeviceSelections(deviceId);
    return true;
  };
}
