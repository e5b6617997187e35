import { useEffect, useRef, useState } from 'react';
import { useEmptyChat } from '@/chat/conversation/emptyChat';
import { useIncognito } from '@/chat/conversation/incognitoChat';
import { useChat } from '@/chat/state/ChatContext';
import { chooseCloudSelection, useLocalDeviceSelection } from '@/computers/run-location/localDeviceSelection';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { useNoModalOpen } from '@/ui/layout/openModals';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

const LONGEST_NAME = 60;
/** Longer than the computer picker takes to close and open the next sheet, such as “Rename computer”. */
const NEXT_SHEET_MS = 500;

function useSeenIntro(userId: string) {
  const key = `duriv-computer-intro:${userId}`;
  const [isSeen, setSeen] = useState(true);
  useEffect(() => {
    let isOver = false;
    keyValueStorage.getItem(key).then(
      (value) => isOver || setSeen(value === '1'),
      () => {},
    );
    return () => {
      isOver = true;
    };
  }, [key]);
  const markSeen = () => {
    setSeen(true);
    keyValueStorage.setItem(key, '1').catch(() => {});
  };
  return [isSeen, markSeen] as const;
}

/** Explains once that replies in a new chat work on the user's computer, and offers the cloud instead. */
export function ComputerIntro({ chatKey }: { chatKey: string }) {
  const chat = useChat();
  const { t } = useTranslation();
  const [isSeen, markSeen] = useSeenIntro(chat.user.id);
  const { device } = useLocalDeviceSelection(chatKey);
  const isEmpty = useEmptyChat(chat);
  const incognito = useIncognito(chat);
  const usesCloudFallback = chat.run.use((run) => run.usesCloudFallback);
  const isInFront = chat.screenFocused.use();
  const isDue = !isSeen && isEmpty && device !== null && !incognito && !usesCloudFallback && isInFront;

  // The intro waits until no other modal is open. Once shown, it is an open modal itself.
  const isNoModalOpen = useNoModalOpen();
  const [isShown, setShown] = useState(false);
  if (isShown && !isDue) setShown(false);
  useEffect(() => {
    if (!isDue || !isNoModalOpen) return;
    const timer = setTimeout(() => setShown(true), NEXT_SHEET_MS);
    return () => clearTimeout(timer);
  }, [isDue, isNoModalOpen]);

  // The name stays while the sheet closes after the cloud was chosen.
  const deviceName = useRef('');
  if (device) deviceName.current = device.name;
  const name = cutText(deviceName.current, LONGEST_NAME) || t('computer.myComputer');
  return (
    <ConfirmSheet
      visible={isShown}
      title={t('chat.computerIntroTitle')}
      message={t('chat.computerIntroBody1', { name })}
      onClose={markSeen}
      actions={[
        {
          label: t('chat.computerIntroUseCloud'),
          onPress() {
            markSeen();
            chooseCloudSelection(chatKey);
          },
        },
        { label: t('chat.computerIntroGotIt'), primary: true, onPress: markSeen },
      ]}
    />
  );
}
