import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { Translate } from '@/i18n/translation';
import { type ComputerTab, isServerComputer } from '../computerLists';
import { type ComputersCopy, deviceKind } from '../computersCopy';
import type { PickerPlace } from '../picker/pickerTypes';

type SwitcherInput = {
  tabs: readonly ComputerTab[];
  selected: string;
  devices: readonly LocalDevice[];
  onChoose: (tab: ComputerTab) => void;
  copy: ComputersCopy;
  t: Translate;
};

export const switcherPlaces = ({ tabs, selected, devices, onChoose, copy, t }: SwitcherInput) =>
  tabs.map((tab): PickerPlace => {
    const { key, label, deviceId } = tab;
    const choice = { key, label, selected: key === selected, onPress: () => onChoose(tab) };
    if (!deviceId) return { ...choice, glyph: 'cloud', online: true };
    const device = devices.find(({ device_id }) => device_id === deviceId);
    const isAway = device?.online === false;
    return {
      ...choice,
      glyph: 'computer',
      sub: isAway ? t('chat.runLocationAsleep') : device && deviceKind(device, copy),
      group: device && isServerComputer(device) ? copy.serverGroup : copy.mineGroup,
      online: device !== undefined && !isAway,
      away: isAway,
      dim: isAway,
    };
  });
