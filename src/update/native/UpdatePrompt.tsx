import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { installsInApp } from '@/platform/system/apkInstaller';
import { CARD_ORIENTATIONS } from '@/ui/sheets/floatingCard';
import { StableModal } from '@/ui/sheets/StableModal';
import { updateHeld } from '../calm/holds';
import { atDoor } from '../gate/gateState';
import { switchUnsafeHere } from '../gate/routeRules';
import { updateCalm } from '../gate/updateCalm';
import { openWithLightStatusBar } from '../poster/lightStatusBar';
import { UpdateScreen } from '../poster/UpdateScreen';
import { skipVersion, snoozeVersion } from '../release/declinedVersions';
import { isOtherUpdateShown, updateSheets } from '../release/updateSheets';
import { apkState } from './apkDownload';
import type { Offer } from './findOffer';
import { MAX_NOTES } from './RequiredUpdate';
import { useOffer } from './useOffer';
import { type UpdateAction, useUpdateAction } from './useUpdateAction';

const ATTEMPT_INTERVAL_MS = 1000;

const mayShow = () =>
  atDoor() &&
  !switchUnsafeHere() &&
  !updateHeld() &&
  updateCalm({ ignoresKeyboard: true }) &&
  !isOtherUpdateShown('prompt');

/** Offers a newer build of the app once the user has entered the app and isn't busy. */
export function UpdatePrompt() {
  const { offer, isDue, setDue } = useOffer();
  const { isVisible, show, hide } = usePoster();
  const action = useUpdateAction(offer, isVisible);

  useEffect(() => {
    if (!offer || !isDue || isVisible) return;
    function attempt() {
      if (!mayShow()) return;
      setDue(false);
      show();
    }
    attempt();
    const attempts = setInterval(attempt, ATTEMPT_INTERVAL_MS);
    return () => clearInterval(attempts);
  }, [offer, isDue, isVisible, setDue, show]);

  if (!offer || !action) return null;
  const declineForNow = () => {
    const { phase, code } = apkState();
    const hasBegunDownload = code === offer.code && (phase === 'downloading' || phase === 'ready');
    if (!hasBegunDownload) snoozeVersion(offer.code);
    hide();
  };
  return (
    <StableModal
      visible={isVisible}
      transparent
      animationType="fade"
      supportedOrientations={CARD_ORIENTATIONS}
      onRequestClose={declineForNow}
    >
      {isVisible && <OfferPoster offer={offer} action={action} onLater={declineForNow} onHide={hide} />}
    </StableModal>
  );
}

function usePoster() {
  const [isVisible, setVisible] = useState(false);
  const restoreStatusBar = useRef(() => {});

  const show = useCallback(() => {
    keyboard.dismiss();
    updateSheets.prompt = true;
    restoreStatusBar.current();
    restoreStatusBar.current = openWithLightStatusBar(() => setVisible(true));
  }, []);
  const hide = useCallback(() => {
    updateSheets.prompt = false;
    restoreStatusBar.current();
    setVisible(false);
  }, []);

  useEffect(() => hide, [hide]);
  useEffect(() => (isVisible ? keyboard.subscribe('show', keyboard.dismiss) : undefined), [isVisible]);
  return { isVisible, show, hide };
}

type OfferPosterProps = { offer: Offer; action: UpdateAction; onLater: () => void; onHide: () => void };

function OfferPoster({ offer, action, onLater, onHide }: OfferPosterProps) {
  const { t } = useTranslation();
  const { version, size, code } = offer;
  const notes = offer.notes.slice(0, MAX_NOTES);
  const { onPress, progress, isNotStarted, note } = action;
  const handlePress = () => {
    // The browser downloads the build and the app doesn't learn the result, so the build isn't offered again.
    if (!installsInApp) skipVersion(code);
    onPress?.();
  };
  const subtitle = notes.length > 0 ? undefined : t('app.updateSubtitle');
  return (
    <UpdateScreen
      mode="store"
      title={t('updateScreen.store', { version })}
      caption={size ? t('updateScreen.storeSize', { size }) : subtitle}
      notes={notes}
      primary={{
        label: isNotStarted ? t('updateScreen.updateNow') : action.label,
        progress,
        onPress: onPress && handlePress,
      }}
      secondary={
        action.busy
          ? { label: t('app.updateBackground'), onPress: onHide }
          : { label: t('app.updateLater'), onPress: onLater }
      }
      footnote={note}
    />
  );
}
