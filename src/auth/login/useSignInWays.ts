/*
 * Gathers what the device and the network reveal about sign-in and merges it with the user's own
 * choices. The hook renders at once from local defaults. Three independent probes then patch the
 * findings as they finish, and `signInWays` works out the result again after each change to the
 * findings, the choices or the refused calling codes.
 */
import { useEffect, useMemo, useState } from 'react';
import { api } from '@/api/api';
import { type CodeWay, lastSignInVia, type TypedSignIn } from '@/auth/rememberedSignIn';
import { deviceLocaleTag } from '@/platform/system/locale';
import { deviceRegion } from '../phone/deviceRegion';
import { googleAvailable } from '../social/googleSignIn';
import { weChatAvailable } from '../social/weChatSignIn';
import { type Choices, type Findings, googleInDoubt, type SignInWays, signInWays } from './signInWays';

const GOOGLE_SCRIPT = 'https://accounts.google.com/gsi/client';
const GOOGLE_WAIT_MS = 4000;

/** Any response, even an error status, shows that the network lets Google through. */
export async function googleReachable(): Promise<boolean> {
  const aborting = new AbortController();
  const timer = setTimeout(() => aborting.abort(), GOOGLE_WAIT_MS);
  try {
    // `fetch` rejects on a network failure or on the abort after four seconds, but resolves on an
    // error status.
    await fetch(GOOGLE_SCRIPT, { method: 'HEAD', signal: aborting.signal });
    return true;
  } catch {
    return false;
  } finally {
    clearTimeout(timer);
  }
}

export type ChosenSignInWays = SignInWays & {
  chooseWay(way: CodeWay): void;
  chooseRegion(cc: string): void;
  noteRefusedDial(dial: string): void;
};

export function useSignInWays(typed: TypedSignIn | null): ChosenSignInWays {
  const [findings, setFindings] = useState<Findings>(() => ({
    deviceRegion: deviceRegion(),
    region: null,
    lastWay: null,
    googleUsable: false,
    googleReachable: false,
    weChat: false,
  }));
  const [choices, setChoices] = useState<Choices>(
    // A restored phone number needs the region it was typed for.
    typed?.email || typed?.phone ? typed : { way: null, region: null },
  );
  const [refusedDials, setRefusedDials] = useState<readonly string[]>([]);

  useEffect(() => {
    let here = true;
    // Merges just the given keys, so the probes can finish in any order without undoing each
    // other's results. News that arrives after unmounting is dropped.
    const found = (news: Partial<Findings>) => {
      if (here) setFindings((before) => ({ ...before, ...news }));
    };
    const probeRegion = async () => {
      // A failed lookup counts as an unknown region, so the Google checks below still run.
      const region = await api.clientRegion(deviceLocaleTag()).catch(() => null);
      found({ region });
      const googleUsable = await googleAvailable();
      found({ googleUsable });
      // This request can take four seconds, so it is made only if Google is usable and the region
      // leaves doubt. Otherwise `googleReachable` stays false.
      if (googleUsable && googleInDoubt(region)) found({ googleReachable: await googleReachable() });
    };
    void probeRegion();
    void lastSignInVia().then((way) => found({ lastWay: way ?? null }));
    void weChatAvailable().then((weChat) => found({ weChat }));
    return () => {
      here = false;
    };
  }, []);

  const ways = useMemo(() => signInWays(findings, choices, refusedDials), [findings, choices, refusedDials]);
  return {
    ...ways,
    chooseWay: (way) => setChoices((before) => ({ ...before, way })),
    chooseRegion: (region) => setChoices((before) => ({ ...before, region })),
    noteRefusedDial: (dial) => setRefusedDials((before) => [...before, dial]),
  };
}
