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
  const note = () => {
    setSeen(true);
    keyValueStorage.setItem(key, '1').catch(() => {});
  };
  return [isSeen, note] as const;
}

export function ComputerIntro({ chatKey }: { chatKey: string }) {
  const chat = useChat();
  const { t } = useTranslation();
  const [isSeen, noteSeen] = useSeenIntro(chat.user.id);
  const { device } = useLocalDeviceSelection(chatKey);
  const isEmpty = useEmptyChat(chat);
  const incognito = useIncognito(chat);
  const inCloud = chat.run.use((run) => run.inCloud);
  const isInFront = chat.screenFocused.use();
  const wanted = !isSeen && isEmpty && device !== null && !incognito && !inCloud && isInFront;

  // The intro waits until no other modal is open. Once shown, it is an open modal itself.
  const isFree = useNoModalOpen();
  const [isShown, setShown] = useState(false);
  if (isShown && !wanted) setShown(false);
  useEffect(() => {
    if (!wanted || !isFree) return;
    const timer = setTimeout(() => setShown(true), NEXT_SHEET_MS);
    return () => clearTimeout(timer);
  }, [wanted, isFree]);

  const last = useRef('');
  if (device) last.current = device.name;
  const name = cutText(last.current, LONGEST_NAME) || t('computer.myComputer');
  return (
    <ConfirmSheet
      visible={isShown}
      title={t('chat.computerIntroTitle')}
      message={t('chat.computerIntroBody1', { name })}
      onClose={noteSeen}
      actions={[
        {
          label: t('chat.computerIntroUseCloud'),
          onPress() {
            noteSeen();
            chooseCloudSelection(chatKey);
          },
        },
        { label: t('chat.computerIntroGotIt'), primary: true, onPress: noteSeen },
      ]}
    />
  );
}
