/*
 * Gathers what the login page needs to know to offer sign-in options, and recomputes them when
 * something changes. Checks started on mount fill in the findings one by one, the user's actions
 * fill in the choices and refused calling codes, and `signInOptions` combines the three. Until a
 * check ends, its cautious starting value applies, so a button can appear late but isn't shown on
 * a guess.
 */
import { useEffect, useMemo, useState } from 'react';
import { api } from '@/api/api';
import { type ContactKind, lastSignInVia, type TypedSignIn } from '@/auth/rememberedSignIn';
import { deviceLocaleTag } from '@/platform/system/locale';
import { deviceRegion } from '../phone/deviceRegion';
import { googleAvailable } from '../social/googleSignIn';
import { weChatAvailable } from '../social/weChatSignIn';
import {
  mustTestGoogle,
  type SignInChoices,
  type SignInFindings,
  type SignInOptions,
  signInOptions,
} from './signInOptions';

const GOOGLE_SCRIPT = 'https://accounts.google.com/gsi/client';
const GOOGLE_WAIT_MS = 4000;

/** Any response, even an error status, shows that the network lets Google through. */
export async function googleReachable(): Promise<boolean> {
  // Blocked connections can hang without failing. After 4000 ms the abort makes `fetch` reject,
  // which counts as unreachable.
  const aborting = new AbortController();
  const timer = setTimeout(() => aborting.abort(), GOOGLE_WAIT_MS);
  try {
    await fetch(GOOGLE_SCRIPT, { method: 'HEAD', signal: aborting.signal });
    return true;
  } catch {
    return false;
  } finally {
    // Clears the timer on both paths, so it doesn't outlive the request.
    clearTimeout(timer);
  }
}

export type ChosenSignInOptions = SignInOptions & {
  chooseContactKind(kind: ContactKind): void;
  chooseRegion(cc: string): void;
  noteRefusedDial(dial: string): void;
};

export function useSignInOptions(typed: TypedSignIn | null): ChosenSignInOptions {
  const [findings, setFindings] = useState<SignInFindings>(() => ({
    deviceRegion: deviceRegion(),
    serverRegion: null,
    lastContactKind: null,
    googleUsable: false,
    googleReachable: false,
    weChatUsable: false,
  }));
  const [choices, setChoices] = useState<SignInChoices>(
    // A restored phone number needs the region it was typed for.
    typed?.email || typed?.phone
      ? { contactKind: typed.way, regionCode: typed.region }
      : { contactKind: null, regionCode: null },
  );
  const [refusedDials, setRefusedDials] = useState<readonly string[]>([]);

  useEffect(() => {
    let isMounted = true;
    const addFindings = (results: Partial<SignInFindings>) => {
      // Merges into the latest state, since the checks run side by side and would otherwise
      // overwrite each other's results. Results that arrive after unmounting are dropped.
      if (isMounted) setFindings((before) => ({ ...before, ...results }));
    };
    const probeRegionAndGoogle = async () => {
      // A failed request gives null, which counts as an unknown country, so Google is then tested.
      const serverRegion = await api.clientRegion(deviceLocaleTag()).catch(() => null);
      addFindings({ serverRegion });
      const googleUsable = await googleAvailable();
      // Stored before the test ends: where no test is needed the button appears now, elsewhere it
      // waits for `googleReachable`.
      addFindings({ googleUsable });
      if (googleUsable && mustTestGoogle(serverRegion))
        addFindings({ googleReachable: await googleReachable() });
    };
    void probeRegionAndGoogle();
    // These two don't depend on the region, so they run beside the probe and don't wait for its
    // network requests.
    void lastSignInVia().then((kind) => addFindings({ lastContactKind: kind ?? null }));
    void weChatAvailable().then((weChat) => addFindings({ weChatUsable: weChat }));
    return () => {
      isMounted = false;
    };
  }, []);

  const options = useMemo(
    () => signInOptions(findings, choices, refusedDials),
    [findings, choices, refusedDials],
  );
  return {
    ...options,
    // Changes one choice and keeps the other, so choosing a contact kind doesn't undo a picked
    // region.
    chooseContactKind: (kind) => setChoices((before) => ({ ...before, contactKind: kind })),
    chooseRegion: (regionCode) => setChoices((before) => ({ ...before, regionCode })),
    // Refused codes are only added, so a refusal holds until the page is closed.
    noteRefusedDial: (dial) => setRefusedDials((before) => [...before, dial]),
  };
}
