import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { Translate } from '@/i18n/translation';
import { type ComputersCopy, deviceKind } from '../computersCopy';
import { CLOUD } from '../run-location/runLocationRules';
import type { PickerPlace } from './pickerPlace';
import type { AllowedComputers } from './useAllowedComputers';

type Steps = {
  readonly openCloud?: () => void;
  readonly openDevice?: (device: LocalDevice) => void;
  readonly rename: (device: LocalDevice) => void;
  readonly remove: (device: LocalDevice) => void;
};

type PlacesInput = {
  computers: AllowedComputers;
  removing: string | null;
  steps: Steps;
  copy: ComputersCopy;
  t: Translate;
};

export function pickerPlaces({ computers, removing, steps, copy, t }: PlacesInput) {
  const { reaching, isTicked, toggle, isServer } = computers;

  const placeOf = (device: LocalDevice, isOffline: boolean): PickerPlace => {
    const { device_id, name } = device;
    const label = name || t('computer.myComputer');
    const isRemoving = removing === device_id;
    const isConnecting = reaching === device_id;
    const open = steps.openDevice && {
      label: t('chat.viewDeviceComputer', { name: label }),
      onPress: () => steps.openDevice?.(device),
    };
    return {
      key: device_id,
      label,
      sub: isRemoving
        ? copy.removing
        : isConnecting
          ? t('chat.localDeviceConnecting')
          : deviceKind(device, copy),
      glyph: 'computer',
      group: isOffline ? undefined : isServer(device) ? copy.serverGroup : copy.mineGroup,
      online: !isOffline && !isRemoving && !isConnecting,
      away: isOffline && !isRemoving,
      dim: isOffline || isRemoving,
      disabled: isRemoving || reaching !== null,
      busy: isRemoving || isConnecting,
      selected: !isOffline && isTicked(device_id),
      onPress: () => toggle(device_id),
      open,
      menu: {
        label: `${copy.more} · ${label}`,
        items: [
          ...(open && !isOffline ? [{ ...open, label: copy.view, icon: 'eye-outline' as const }] : []),
          { label: copy.rename, icon: 'pencil-outline', onPress: () => steps.rename(device) },
          {
            label: copy.remove,
            icon: 'trash-outline',
            destructive: true,
            confirmLabel: copy.removeConfirm,
            onPress: () => steps.remove(device),
          },
        ],
      },
    };
  };

  const cloud: PickerPlace = {
    key: CLOUD,
    label: t('chat.runLocationCloud'),
    glyph: 'cloud',
    online: true,
    selected: isTicked(CLOUD),
    onPress: () => toggle(CLOUD),
    open: steps.openCloud && { label: t('chat.viewCloudComputer'), onPress: steps.openCloud },
  };
  const { online, offline } = computers;
  return {
    places: [cloud, ...online.map((device) => placeOf(device, false))],
    away: offline.length
      ? {
          label: t('chat.awayComputers', { count: offline.length }),
          places: offline.map((device) => placeOf(device, true)),
        }
      : undefined,
  };
}
