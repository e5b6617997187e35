/*
 * Turns an update target into the one button that a page shows: its label, action, progress and
 * note. Store targets open the store, builds that can't be installed in the app go to the browser,
 * and the rest follow the phase of the shared download state. `useInstaller` remembers how the
 * last attempt to install ended, which decides the notes. All hooks run before the first return,
 * also without a target.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { installsInApp } from '@/platform/system/apkInstaller';
import { appState } from '@/platform/system/appState';
import { openAppLink, openSystemLink } from '@/platform/system/systemLinks';
import { useToast } from '@/ui/notices/useToast';
import type { PosterAction } from '../buttons/PosterButton';
import { type ApkState, downloadApk, installApk, restoreApk, useApkState } from './apkDownload';
import { STORE_APP_PAGE, type UpdateTarget } from './updateTarget';

export type UpdateAction = PosterAction & {
  busy?: boolean;
  note?: string;
  /** Nothing has been started yet, so the page may use a label of its own. */
  isNotStarted?: boolean;
};

/** `installsAtOnce`: a download that ends while the page is open is installed without another tap. */
export function useUpdateAction(target: UpdateTarget | null, installsAtOnce: boolean): UpdateAction | null {
  const { t } = useTranslation();
  const openStore = useOpenStore();
  const apk = useApkState();
  const { install, wasNotInstalled, isOpenInBrowser, openInBrowser } = useInstaller(target);
  const isOwnDownload = target !== null && !target.store;
  const code = target?.code ?? 0;

  useEffect(() => {
    // A build from an earlier run turns the phase to "ready", so the page offers to install it
    // without a download.
    if (isOwnDownload && code) void restoreApk(code);
  }, [isOwnDownload, code]);

  const previousPhase = useRef(apk.phase);
  useEffect(() => {
    // Needs the step from "downloading" to "ready". A restored build goes from "idle" to "ready"
    // and therefore waits for a tap.
    const hasJustFinished = previousPhase.current === 'downloading' && apk.phase === 'ready';
    // Updated even if the conditions below fail, so a download that ends in the background doesn't
    // open the installer later on.
    previousPhase.current = apk.phase;
    if (
      hasJustFinished &&
      installsAtOnce &&
      isOwnDownload &&
      apk.code === code &&
      appState.current() === 'active'
    )
      void install();
  }, [apk, installsAtOnce, isOwnDownload, code, install]);

  if (!target) return null;
  if (target.store) return { label: t('app.updateNow'), onPress: () => openStore(target) };

  const browserHint = isOpenInBrowser ? t('app.updateBrowserHint') : undefined;
  if (!installsInApp)
    return {
      label: t('app.updateDownload'),
      onPress: openInBrowser,
      note: browserHint,
      isNotStarted: !isOpenInBrowser,
    };

  const download = () => void downloadApk(target.url, code);
  const note = wasNotInstalled ? t('app.updateFirstInstall') : undefined;
  // The store knows one build only. If it describes another code, this target counts as not
  // started.
  const { phase, progress }: Omit<ApkState, 'code'> =
    apk.code === code ? apk : { phase: 'idle', progress: 0 };
  switch (phase) {
    case 'downloading': {
      const percent = Math.round(progress * 100);
      // Zero percent, as at the start or with an unknown length, gets the label without a number.
      const label = percent ? t('app.updateDownloading', { percent }) : t('app.updateDownloadingPlain');
      return { label, progress, busy: true, note };
    }
    case 'ready':
      // The browser hint wins, because the browser was opened after the installer had refused.
      return { label: t('app.updateInstall'), onPress: () => void install(), note: browserHint ?? note };
    case 'failed':
      return { label: t('app.updateRetry'), onPress: download, note: t('app.updateFailed') };
    case 'idle':
      return { label: t('app.updateInstallAction'), onPress: download, note, isNotStarted: true };
  }
}

function useOpenStore() {
  const { t } = useTranslation();
  const toast = useToast();
  return async ({ store, url }: UpdateTarget) => {
    // The store app comes first for both stores. If no page can be opened either, the rejection
    // ends in the error notice.
    if (await openAppLink(STORE_APP_PAGE)) return;
    // Without a store app, only Google Play has a web page to show.
    const page = store === 'play' ? openSystemLink(url) : Promise.reject(new Error('No store'));
    await page.catch(() => toast.show(t('common.error'), 'error'));
  };
}

/** `wasNotInstalled`: the user has returned from the installer without having installed the build. */
function useInstaller(target: UpdateTarget | null) {
  const { code = 0, url = '' } = target ?? {};
  const [notInstalledCode, setNotInstalledCode] = useState(0);
  const [isOpenInBrowser, setOpenInBrowser] = useState(false);
  // A ref, because the listener below subscribes once and must still read the current value.
  const installingCode = useRef(0);

  useEffect(
    () =>
      appState.subscribe((phase) => {
        // Returning to this same run with a code set means that the installer was opened and the
        // app wasn't replaced.
        if (phase !== 'active' || !installingCode.current) return;
        setNotInstalledCode(installingCode.current);
        installingCode.current = 0;
      }),
    [],
  );

  const openInBrowser = useCallback(() => {
    openSystemLink(url).catch(() => {});
    setOpenInBrowser(true);
  }, [url]);

  const install = useCallback(async () => {
    // Set before the await, since the installer may cover the app before `installApk` has
    // answered.
    installingCode.current = code;
    const outcome = await installApk(code);
    if (outcome === 'opened') return;
    // No installer was opened, so the next return to the app must not count as an abandoned
    // installation.
    installingCode.current = 0;
    // `installApk` has already set the phase to "failed", which makes the button offer a new
    // download.
    if (outcome === 'gone') return;
    setNotInstalledCode(code);
    openInBrowser();
  }, [code, openInBrowser]);

  // Without a target both codes are 0, and the first condition keeps that from counting as a
  // match.
  return { install, openInBrowser, isOpenInBrowser, wasNotInstalled: code > 0 && notInstalledCode === code };
}
