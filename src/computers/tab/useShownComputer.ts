import { useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useEffect, useRef } from 'react';
import type { ComputerState } from '@/api/endpoints/devices/computers';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { type ComputerTab, computerTabs, groupComputers, lastUsedDesktop } from '../computerLists';
import { cloudScreenRoute, computerScreenParams } from '../computerRoutes';

type ShownParams = { tab?: string; device_id?: string; name?: string; conversation_id?: string };

/**
 * The computer that the computer tab shows. It is kept in the route, so that links and "back" work. Without
 * one in the route, the tab selects the computer that was used last.
 */
export function useShownComputer(computers: ComputerState | undefined) {
  const { t, i18n } = useTranslation();
  // `router.setParams` would change the previous page while this page is still opening.
  const { setParams } = useNavigation<{ setParams(params: ShownParams): void }>();
  const params = useLocalSearchParams<ShownParams>();
  const { tab, device_id, conversation_id: conversationId = '' } = params;
  const devices = computers?.devices ?? [];
  const { mine, servers } = groupComputers(devices, i18n.language);
  const { tabs, deviceId, selected } = computerTabs([...mine, ...servers], params, t);
  const isFocused = useIsFocused();

  /** Once the user has touched the page, a list that loads late no longer changes the selection. */
  const isSelectionFixed = useRef(false);
  const needsDefault = isFocused && !tab && !device_id && computers !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, when the list has loaded
  useEffect(() => {
    if (!needsDefault || isSelectionFixed.current) return;
    isSelectionFixed.current = true;
    const desktop = lastUsedDesktop(devices);
    if (desktop) setParams(computerScreenParams(desktop));
  }, [needsDefault]);

  // With a conversation id, the tab opens the cloud computer's screen for that chat. The id is then cleared,
  // so that "back" doesn't open the screen again.
  const opensChatScreen = isFocused && !deviceId && conversationId !== '';
  useEffect(() => {
    if (!opensChatScreen) return;
    setParams({ conversation_id: '' });
    pushPage(cloudScreenRoute(conversationId, { asConversation: true }));
  }, [opensChatScreen, conversationId, setParams]);

  function choose({ key, label, deviceId: chosenId }: ComputerTab) {
    isSelectionFixed.current = true;
    if (key === selected && tab) return;
    const computer = chosenId ? { device_id: chosenId, name: label } : null;
    const isSameDevice = chosenId !== '' && chosenId === deviceId;
    setParams(computerScreenParams(computer, isSameDevice ? conversationId : ''));
  }
  return {
    tabs,
    selected,
    label: tabs.find(({ key }) => key === selected)?.label ?? '',
    deviceId,
    device: devices.find((one) => one.device_id === deviceId),
    conversationId,
    choose,
    /** Call when the user interacts with the shown computer. */
    keepSelection() {
      isSelectionFixed.current = true;
    },
    showCloud: () => setParams(computerScreenParams(null)),
  };
}
