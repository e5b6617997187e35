/*
 * Renders samples of the password card, the notice and the report sheet with handlers that wait
 * 700 ms and send nothing. Two counters in state decide how the handlers fail, so repeated
 * attempts lead through the different error displays.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiError } from '@/api/request/apiError';
import ReportSheet from '@/community/ReportSheet';
import { useTranslation } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { OpenSheetButton } from '@/ui/gallery/OpenSheetButton';
import { Sample } from '@/ui/gallery/Sample';
import { ShareNotice } from '../ShareNotice';
import { SharePasswordCard } from '../SharePasswordCard';
import { shareViewerT } from '../texts/shareTexts';

/**
 * Wrong attempts take these in turn, so the card shows both kinds of refusal.
 */
const WRONG_PASSWORD_ERRORS = [
  { code: 'APP_PASSWORD_WRONG' },
  { code: 'APP_PASSWORD_LOCKED', retry_after: 90 },
];

export function SharingSection() {
  const { i18n } = useTranslation();
  const texts = shareViewerT(i18n.language);
  const [tries, setTries] = useState(0);
  const [reports, setReports] = useState(0);
  /** Only "open" is right. */
  const open = async (password: string) => {
    await pause(700);
    setTries(tries + 1);
    // `tries` still has the value from the render that created this function, whatever `setTries`
    // did above. Attempt 1 reads 0 and gets APP_PASSWORD_WRONG, attempt 2 reads 1 and gets
    // APP_PASSWORD_LOCKED, and attempt 3 starts over. Right passwords count as attempts, too, and
    // so shift the turn.
    if (password !== 'open')
      throw new ApiError(403, 'No', WRONG_PASSWORD_ERRORS[tries % WRONG_PASSWORD_ERRORS.length], 90);
  };
  const report = async () => {
    await pause(700);
    setReports(reports + 1);
    // The first report sees 0 here despite the increment above and throws; later ones see at least
    // 1 and succeed.
    if (reports === 0) throw new ApiError(503, 'No');
  };
  return (
    <>
      <Sample title="SharePasswordCard">
        <View style={styles.page}>
          <SharePasswordCard title="Racer" onSubmit={open} onSignIn={() => {}} autoFocus={false} />
        </View>
      </Sample>
      <Sample title="ShareNotice">
        <View style={styles.page}>
          <ShareNotice
            icon="people-outline"
            title={texts.noAccessTitle}
            message={texts.noAccessMsg}
            actionLabel={texts.back}
            onAction={() => {}}
            secondaryLabel={texts.signIn}
            onSecondary={() => {}}
          />
        </View>
      </Sample>
      <Sample title="ReportSheet">
        <OpenSheetButton label="fails once">
          {(sheet) => <ReportSheet {...sheet} about="sample" onSubmit={report} />}
        </OpenSheetButton>
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({ page: { height: 380 } });
