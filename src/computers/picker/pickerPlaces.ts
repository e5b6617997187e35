/*
 * Turns the state from `useAllowedComputers` into plain row data: the cloud computer first, then
 * the online computers, and the offline ones in a section of their own. Presses on a row go back
 * to `toggle`, while opening, renaming and removing go to the callbacks in `actions`. Nothing is
 * stored here, so the rows must be built again when the state changes.
 */
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { Translate } from '@/i18n/translation';
import { type ComputersCopy, deviceKind } from '../computersCopy';
import { CLOUD } from '../run-location/runLocationRules';
import type { PickerPlace } from './pickerTypes';
import type { AllowedComputers } from './useAllowedComputers';

type PlaceActions = {
  readonly openCloud?: () => void;
  readonly openDevice?: (device: LocalDevice) => void;
  readonly rename: (device: LocalDevice) => void;
  readonly remove: (device: LocalDevice) => void;
};

type PlacesInput = {
  computers: AllowedComputers;
  /**
   * Id of the computer that is being removed, or null. Its row is disabled and shown as busy.
   */
  removingId: string | null;
  actions: PlaceActions;
  copy: ComputersCopy;
  t: Translate;
};

/** The rows of the sheet in which the user ticks the computers that a chat may use. */
export function pickerPlaces({ computers, removingId, actions, copy, t }: PlacesInput) {
  const { online, offline, connectingId, isTicked, toggle, isServer } = computers;

  const placeOf = (device: LocalDevice): PickerPlace => {
    const { device_id, name } = device;
    // Compares object identity, so `device` must come from the same `computers` value as the
    // `offline` list.
    const isOffline = offline.includes(device);
    const label = name || t('computer.myComputer');
    const isRemoving = removingId === device_id;
    const isConnecting = connectingId === device_id;
    // Undefined if the caller gave no `openDevice`; the row then has neither an open action nor a
    // "view" item in its menu.
    const open = actions.openDevice && {
      label: t('chat.viewDeviceComputer', { name: label }),
      onPress: () => actions.openDevice?.(device),
    };
    // Removing takes precedence over connecting in the text. While any computer is connecting, all
    // computer rows are disabled, not only the one concerned. An offline row is never shown as
    // selected, even if the chat may still use that computer.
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
      disabled: isRemoving || connectingId !== null,
      busy: isRemoving || isConnecting,
      selected: !isOffline && isTicked(device_id),
      onPress: () => toggle(device_id),
      open,
      menu: {
        label: `${copy.more} · ${label}`,
        items: [
          ...(open && !isOffline ? [{ ...open, label: copy.view, icon: 'eye-outline' as const }] : []),
          { label: copy.rename, icon: 'pencil-outline', onPress: () => actions.rename(device) },
          {
            label: copy.remove,
            icon: 'trash-outline',
            destructive: true,
            confirmLabel: copy.removeConfirm,
            onPress: () => actions.remove(device),
          },
        ],
      },
    };
  };

  // Has no `disabled` flag, unlike the computers: while a connection is being made,
  // `toggle(CLOUD)` is what cancels it.
  const cloud: PickerPlace = {
    key: CLOUD,
    label: t('chat.runLocationCloud'),
    glyph: 'cloud',
    online: true,
    selected: isTicked(CLOUD),
    onPress: () => toggle(CLOUD),
    open: actions.openCloud && { label: t('chat.viewCloudComputer'), onPress: actions.openCloud },
  };
  // With no offline computers the section is undefined rather than empty, so no heading with a
  // count of 0 is produced.
  return {
    places: [cloud, ...online.map(placeOf)],
    offline: offline.length
      ? {
          label: t('chat.awayComputers', { count: offline.length }),
          places: offline.map(placeOf),
        }
      : undefined,
  };
}
