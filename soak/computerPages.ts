/*
 * Runs the hooks behind the two pages and publishes their latest result in `shown`, through which
 * a trial reads and operates them. `openPage` closes the page that is open, mounts the wanted one
 * and waits until it has filled its entry. `closePages` unmounts it and empties both entries, so
 * at most one page is open at a time.
 */
import { useQuery } from '@tanstack/react-query';
import { createElement, useEffect, useState } from 'react';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { computerStateQuery } from '@/computers/computerQueries';
import { createDeviceScreen, type DeviceScreen } from '@/computers/device-screen/deviceScreen';
import { useLocalHandoff } from '@/computers/in-chat/handoffStore';
import { type AllowedComputers, useAllowedComputers } from '@/computers/picker/useAllowedComputers';
import { activityStore } from '@/conversations/activity/activityStore';
import { until } from '../test/accountClient';
import { showWithoutViews } from './showWithoutViews';
import { COMPUTER, PICTURE } from './trialComputer';

// The chat's computer picker and the page that controls a computer, without views. Each app loads this module
// anew.

const LOOK_AGAIN_MS = 5000;

type Shown = { picker: AllowedComputers | null; computer: DeviceScreen | null };
export const shown: Shown = { picker: null, computer: null };

type InChat = { conversationId: string };

function Picker({ conversationId }: InChat) {
  // Set anew at each render, so callers must read it from `shown` each time; a kept copy grows
  // old.
  shown.picker = useAllowedComputers({ chatKey: conversationId, isOpen: true, language: 'en' });
  return null;
}

/**
 * There are no views to act on, so those callbacks do nothing, and the connection check passes at
 * once.
 */
const createScreen = (conversationId: string) =>
  createDeviceScreen({ deviceId: COMPUTER, conversationId, app: '' }, () => ({
    checkConnection: async () => true,
    hintViewOnly() {},
    hideViewOnlyHint() {},
    clearField() {},
    dismissKeyboard() {},
    showChat() {},
  }));

/** Streams the picture from the start. */
function Computer({ conversationId }: InChat) {
  const userId = session.getUserId() ?? '';
  const { data } = useQuery({ ...computerStateQuery(userId), refetchInterval: LOOK_AGAIN_MS });
  const { online, control: availability } =
    data?.devices?.find(({ device_id }) => device_id === COMPUTER) ?? {};
  const isAiRunning = activityStore.use(({ streamingIds }) => streamingIds.has(conversationId));
  const handoff = useLocalHandoff(conversationId, COMPUTER);
  // The initializer runs once per mount. A plain call would create another screen at each render,
  // and the state of control would be spread over several.
  const [screen] = useState(() => createScreen(conversationId));
  // Effects run in the order they are written, so the screen knows its context before the effect
  // below reports a live picture.
  useEffect(() => {
    const context = { isVisible: true, isLandscape: false, headless: false, asksInChat: false };
    screen.setContext({ ...context, isAiRunning, handoff, online, availability });
  }, [screen, isAiRunning, handoff, online, availability]);
  useEffect(() => {
    screen.pictureEvents.onFrame(PICTURE);
    screen.pictureEvents.onStatusChange('live');
    shown.computer = screen;
    // Unmounting disposes of the screen, so a reopened page begins with a new one.
    return screen.dispose;
  }, [screen]);
  return null;
}

const PAGES = { picker: Picker, computer: Computer };
let hide = () => {};

export function closePages() {
  // The unmount function is replaced by an empty one after use, so closing twice, or before
  // anything was opened, does no harm.
  hide();
  hide = () => {};
  Object.assign(shown, { picker: null, computer: null });
}

export async function openPage(page: keyof typeof PAGES, conversationId: string) {
  closePages();
  hide = showWithoutViews(queryClient, createElement(PAGES[page], { conversationId }));
  await until(() => shown[page]);
}
