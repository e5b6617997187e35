import { useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useEffect, useRef } from 'react';
import type { ComputerState } from '@/api/endpoints/devices/computers';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { type ComputerTab, computerTabs, groupComputers, lastUsedDesktop } from '../computerLists';
import { cloudScreenRoute, computerScreenParams } from '../computerRoutes';

type ShownParams = { tab?: string; device_id?: string; name?: string; conversation_id?: string };

/** The selected computer is kept in the route, so that links and "back" work. */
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

  const hasChosen = useRef(false);
  const isOpenChoice = isFocused && !tab && !device_id && computers !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, when the list has loaded
  useEffect(() => {
    if (!isOpenChoice || hasChosen.current) return;
    hasChosen.current = true;
    const first = lastUsedDesktop(devices);
    if (first) setParams(computerScreenParams(first));
  }, [isOpenChoice]);

  // With a conversation id, the tab opens the cloud computer's screen for that chat. The id is then cleared,
  // so that "back" doesn't open the screen again.
  const leadsOn = isFocused && !deviceId && conversationId !== '';
  useEffect(() => {
    if (!leadsOn) return;
    setParams({ conversation_id: '' });
    pushPage(cloudScreenRoute(conversationId, { asConversation: true }));
  }, [leadsOn, conversationId, setParams]);

  function choose({ key, label, deviceId: chosen }: ComputerTab) {
    hasChosen.current = true;
    if (key === selected && tab) return;
    const computer = chosen ? { device_id: chosen, name: label } : null;
    setParams(computerScreenParams(computer, chosen && chosen === deviceId ? conversationId : ''));
  }
  return {
    tabs,
    selected,
    label: tabs.find(({ key }) => key === selected)?.label ?? '',
    deviceId,
    device: devices.find((one) => one.device_id === deviceId),
    conversationId,
    choose,
    /**
     * Call when the user interacts with the shown computer, so that a list which loads late doesn't change
     * the selection.
     */
    stay() {
      hasChosen.current = true;
    },
    showCloud: () => setParams(computerScreenParams(null)),
  };
}
