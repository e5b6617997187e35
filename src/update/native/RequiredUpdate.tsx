import { useEffect } from 'react';
import { useLanguage } from '@/i18n/LanguageProvider';
import { useTranslation } from '@/i18n/translation';
import { useBackCloses } from '@/platform/screen/layers';
import { gate } from '../gate/gateState';
import { UpdateScreen } from '../poster/UpdateScreen';
import { releaseNotes } from '../release/releaseNotes';
import { updateSheets } from '../release/updateSheets';
import type { UpdateTarget } from './updateTarget';
import { useUpdateAction } from './useUpdateAction';

export const MAX_NOTES = 3;

const ignoreBack = () => {};

/** Blocks the app until the user has installed a newer build. */
export function RequiredUpdate({ target }: { target: UpdateTarget }) {
  const { t } = useTranslation();
  const { language } = useLanguage();
  const release = gate.use((state) => state.release);
  const action = useUpdateAction(target, true);
  const notes = releaseNotes(release?.android, target.version, language).slice(0, MAX_NOTES);
  // Blocks Back, which would leave the app in browsers.
  useBackCloses(true, ignoreBack);
  useEffect(() => {
    updateSheets.screen = true;
    return () => {
      updateSheets.screen = false;
    };
  }, []);
  return (
    <UpdateScreen
      mode="required"
      title={t('updateScreen.required')}
      notes={notes}
      body={notes.length > 0 ? undefined : t('app.storeUpdateBody')}
      primary={
        action
          ? { ...action, label: action.isNotStarted ? t('updateScreen.updateNow') : action.label }
          : undefined
      }
      footnote={action?.note}
    />
  );
}
