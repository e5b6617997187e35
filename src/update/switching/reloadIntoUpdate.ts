import { pause } from '@/lib/pause';
import { appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { setAppQuiescing } from '../calm/quiescence';
import { markLateReload, markUpdateReload } from '../carry-over/reloadFlags';
import { noteIncomingBeforeReload } from '../gate/arrivals';
import { changeGate } from '../gate/gateState';
import { inAppSwitchAllowed } from '../gate/releaseWatch';
import { beforeDeadline, otaBusy, waitWhile } from '../gate/updateChecks';
import { noteSwitchAsked, type SwitchAsk, type SwitchDoor, switchBrokeOff } from '../reports/switchAsk';
import { startLateSaves } from './lateSaves';
import { plainReloadScreen, reloadScreenOptions } from './reloadScreenOptions';
import { settleBeforeReload } from './settleBeforeReload';

const UPDATER_WAIT_MS = 2500;
const STEP_MS = 1500;
const POSTER_FADES_MS = 160;
const HANDOFF_MS = 12_000;

export class ReloadSkipped extends Error {}

class LateHandoff extends Error {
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
function handOff(look: Parameters<typeof bundleUpdater.reload>[0]): Promise<never> {
  return new Promise((_, reject) => {
    let accepted = false;
    const giveUp = () => reject(new LateHandoff(accepted));
    let timer = setTimeout(() => {
      if (!accepted) return giveUp();
      timer = setTimeout(giveUp, HANDOFF_MS);
    }, HANDOFF_MS);
    bundleUpdater.reload(look).then(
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
  let ask: SwitchAsk | null = null;
  const continueOnlyIf = (condition: boolean) => {
    if (!condition || !inAppSwitchAllowed() || !isWanted()) throw new ReloadSkipped();
  };
  try {
    continueOnlyIf(true);
    continueOnlyIf(await waitWhile(otaBusy, UPDATER_WAIT_MS));
    const look = (await beforeDeadline(reloadScreenOptions(), Date.now() + STEP_MS)) ?? plainReloadScreen();
    continueOnlyIf(!otaBusy());

    changeGate({ switchStage: 'leaving' });
    await pause(POSTER_FADES_MS);
    continueOnlyIf(!otaBusy());

    // From here on, screens that are unmounted don't delete their conversation.
    markUpdateReload(true);
    const noted = noteIncomingBeforeReload().then(() => true);
    continueOnlyIf((await beforeDeadline(noted, Date.now() + STEP_MS)) === true);

    const { ms, lag, idle } = await settleBeforeReload(look);
    continueOnlyIf(idle && appState.current() === 'active');

    const from = bundleUpdater.running.id ?? 'embedded';
    ask = { at: Date.now(), door, from, quiesceMs: ms, lagMs: lag, idle };
    await noteSwitchAsked(ask);
    continueOnlyIf(appState.current() === 'active');
    return await handOff(look);
  } catch (error) {
    markUpdateReload(false);
    changeGate({ switchStage: 'announced', switchCover: null });
    setAppQuiescing(false);
    // A restart that hung or was refused isn't tried again, also if the user has touched the screen meanwhile.
    if (!(error instanceof ReloadSkipped)) changeGate({ switchFailed: true });
    const isLate = error instanceof LateHandoff;
    if (isLate) {
      markLateReload();
      startLateSaves();
    }
    const outcome = isLate && { late: true as const, ...(error.accepted && { accepted: true }) };
    if (ask) switchBrokeOff.emit({ ...ask, ...outcome }, error, nativeState());
    throw error;
  }
}
