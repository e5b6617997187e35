import { pause } from '@/lib/pause';
import { appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { setAppQuiescing } from '../calm/quiescence';
import { markLateReload, markUpdateReload } from '../carry-over/reloadFlags';
import { noteIncomingBeforeReload } from '../gate/arrivals';
import { changeGate } from '../gate/gateState';
import { inAppSwitchAllowed } from '../gate/releaseWatch';
import { beforeDeadline, otaBusy, waitWhile } from '../gate/updateChecks';
import { noteSwitchAsked, type SwitchAsk, type SwitchDoor, switchFailedEvent } from '../reports/switchAsk';
import { startLateSaves } from './lateSaves';
import { plainReloadScreen, reloadScreenOptions } from './reloadScreenOptions';
import { settleBeforeReload } from './settleBeforeReload';

const UPDATER_WAIT_MS = 2500;
const STEP_TIMEOUT_MS = 1500;
const POSTER_FADE_MS = 160;
const RESTART_TIMEOUT_MS = 12_000;

/** The restart was given up because the user does something else, or because it isn't allowed any more. */
export class ReloadSkipped extends Error {}

/** `accepted`: the updater has agreed to restart the app, but the app still runs. */
class RestartTimeout extends Error {
  constructor(readonly accepted: boolean) {
    super('update_handoff_timeout');
  }
}

/** Returns a short text for reports, such as "c1d0s0r0" while the updater is checking for a new version. */
export function nativeState(): string {
  const { isChecking, isDownloading, isStarting, isRestarting } = bundleUpdater.state();
  const parts = { c: isChecking, d: isDownloading, s: isStarting, r: isRestarting };
  return Object.entries(parts)
    .map(([name, isOn]) => name + Number(isOn))
    .join('');
}

/** Requests the restart. If the restart works, this run ends here; the promise only ever rejects. */
function requestRestart(screenOptions: Parameters<typeof bundleUpdater.reload>[0]): Promise<never> {
  return new Promise((_, reject) => {
    let accepted = false;
    const rejectAsLate = () => reject(new RestartTimeout(accepted));
    let timer = setTimeout(() => {
      if (!accepted) return rejectAsLate();
      timer = setTimeout(rejectAsLate, RESTART_TIMEOUT_MS);
    }, RESTART_TIMEOUT_MS);
    bundleUpdater.reload(screenOptions).then(
      () => {
        accepted = true;
      },
      (error: unknown) => {
        clearTimeout(timer);
        reject(error);
      },
    );
  });
}

/**
 * Restarts the app into the downloaded version, step by step. `isWanted` is asked before each step, and
 * returns false once the user does something else. The promise only ever rejects; by then the screens are
 * back.
 */
export async function reloadIntoUpdate(isWanted: () => boolean, door: SwitchDoor): Promise<never> {
  let request: SwitchAsk | null = null;
  const assertWanted = () => {
    if (!inAppSwitchAllowed() || !isWanted()) throw new ReloadSkipped();
  };
  const continueOnlyIf = (condition: boolean) => {
    if (!condition) throw new ReloadSkipped();
    assertWanted();
  };
  try {
    assertWanted();
    continueOnlyIf(await waitWhile(otaBusy, UPDATER_WAIT_MS));
    const screenOptions =
      (await beforeDeadline(reloadScreenOptions(), Date.now() + STEP_TIMEOUT_MS)) ?? plainReloadScreen();
    continueOnlyIf(!otaBusy());

    changeGate({ switchStage: 'fading' });
    await pause(POSTER_FADE_MS);
    continueOnlyIf(!otaBusy());

    // From here on, screens that are unmounted don't delete their conversation.
    markUpdateReload(true);
    const incomingNoted = noteIncomingBeforeReload().then(() => true);
    continueOnlyIf((await beforeDeadline(incomingNoted, Date.now() + STEP_TIMEOUT_MS)) === true);

    const { ms, lag, idle } = await settleBeforeReload(screenOptions);
    continueOnlyIf(idle && appState.current() === 'active');

    const from = bundleUpdater.running.id ?? 'embedded';
    request = { at: Date.now(), door, from, quiesceMs: ms, lagMs: lag, idle };
    await noteSwitchAsked(request);
    continueOnlyIf(appState.current() === 'active');
    return await requestRestart(screenOptions);
  } catch (error) {
    markUpdateReload(false);
    changeGate({ switchStage: 'announced', switchCover: null });
    setAppQuiescing(false);
    // A restart that hung or was refused isn't tried again, also if the user has touched the screen meanwhile.
    if (!(error instanceof ReloadSkipped)) changeGate({ switchFailed: true, isUrgent: false });
    const isLate = error instanceof RestartTimeout;
    if (isLate) {
      markLateReload();
      startLateSaves();
    }
    const outcome = isLate && { late: true as const, ...(error.accepted && { accepted: true }) };
    if (request) switchFailedEvent.emit({ ...request, ...outcome }, error, nativeState());
    throw error;
  }
}
