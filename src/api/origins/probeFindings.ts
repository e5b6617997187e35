import { session } from '@/api/session/session';
import { PRIMARY_ORIGIN } from './apiOrigins';
import {
  networkHint,
  onMainland,
  rememberAppSite,
  rememberHint,
  rememberMainlandApi,
  serverStreamsLibraryVideo,
} from './networkHints';
import { mediaBroken, SAMPLES } from './originRules';
import { type HealthSample, mediaSample, type NetworkRegion, sample } from './originSamples';

export type ProbeFindings = {
  /** Latencies in ms, one for each pass; Infinity without an answer. */
  primary: number[];
  edge: number[];
  /** Where the server believes the user's network to be. */
  regions: NetworkRegion[];
  /** Whether the app may use the edge. */
  mayUseEdge: boolean[];
  /** Whether a mainland site exists beside the international one. */
  appSite: boolean[];
  /** Whether any server named a region. Servers that do also stream library videos. */
  regionSeen: boolean;
  /** Origins that answer health requests but refuse all pictures. */
  broken: BrokenLinks;
};

type BrokenLinks = { primary: boolean; edge: boolean };

export async function takeSamples(
  edge: string | null,
  afterFirstPass: (found: ProbeFindings, net: NetworkRegion | undefined) => Promise<void>,
): Promise<ProbeFindings> {
  const links = findBrokenLinks(edge);
  const found: ProbeFindings = {
    primary: [],
    edge: [],
    regions: [],
    mayUseEdge: [],
    appSite: [],
    regionSeen: false,
    broken: { primary: false, edge: false },
  };
  for (let pass = 0; pass < SAMPLES; pass += 1) {
    const [primary, other] = await Promise.all([sample(PRIMARY_ORIGIN), edge ? sample(edge) : null]);
    found.broken = await links;
    found.primary.push(found.broken.primary ? Infinity : primary.ms);
    found.edge.push(found.broken.edge || !other ? Infinity : other.ms);
    collect(found, primary, other);
    if (pass === 0) await afterFirstPass(found, primary.net);
  }
  return found;
}

async function findBrokenLinks(edge: string | null): Promise<BrokenLinks> {
  const token = session.getAccessToken();
  if (!edge || !token) return { primary: false, edge: false };
  const [primary, other] = await Promise.all([mediaSample(PRIMARY_ORIGIN, token), mediaSample(edge, token)]);
  return { primary: mediaBroken(primary, other), edge: mediaBroken(other, primary) };
}

function collect(found: ProbeFindings, primary: HealthSample, edge: HealthSample | null) {
  if (primary.net) {
    found.regions.push(primary.net);
    // The first region ever reported is used at once, before the probe has ended.
    if (!networkHint()) rememberHint({ net: primary.net, media: true, at: Date.now() });
  }
  if (primary.appApiCn !== undefined) found.mayUseEdge.push(primary.appApiCn);
  if (Number.isFinite(primary.ms)) found.appSite.push(primary.appSite === true);
  if (primary.net || edge?.net) found.regionSeen = true;
}

/** Positive if most votes are true; 0 for a tie or no votes. */
const majority = (votes: readonly boolean[]) => votes.filter(Boolean).length - votes.length / 2;

/** Returns whether the user is in mainland China. */
export function rememberFindings(found: ProbeFindings): boolean {
  const voted = majority(found.regions.map((region) => region === 'cn')) > 0 ? 'cn' : 'global';
  const net = found.regions.length ? voted : networkHint();
  rememberHint({ net, media: found.regionSeen || serverStreamsLibraryVideo(), at: Date.now() });
  const mainland = onMainland();
  const mayUseEdge = majority(found.mayUseEdge);
  if (mayUseEdge !== 0) rememberMainlandApi(mayUseEdge > 0);
  const appSite = found.appSite.at(-1);
  if (appSite !== undefined) rememberAppSite(appSite);
  return mainland;
}
