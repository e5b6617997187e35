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

/** `primary` is the normal origin, `edge` the one in mainland China. */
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
  refusesMedia: MediaRefusals;
};

type MediaRefusals = { primary: boolean; edge: boolean };

export async function takeSamples(
  edge: string | null,
  afterFirstPass: (findings: ProbeFindings, region: NetworkRegion | undefined) => Promise<void>,
): Promise<ProbeFindings> {
  const refusals = findMediaRefusals(edge);
  const findings: ProbeFindings = {
    primary: [],
    edge: [],
    regions: [],
    mayUseEdge: [],
    appSite: [],
    regionSeen: false,
    refusesMedia: { primary: false, edge: false },
  };
  for (let pass = 0; pass < SAMPLES; pass += 1) {
    const [primarySample, edgeSample] = await Promise.all([
      sample(PRIMARY_ORIGIN),
      edge ? sample(edge) : null,
    ]);
    findings.refusesMedia = await refusals;
    findings.primary.push(findings.refusesMedia.primary ? Infinity : primarySample.ms);
    findings.edge.push(findings.refusesMedia.edge || !edgeSample ? Infinity : edgeSample.ms);
    addVotes(findings, primarySample, edgeSample);
    if (pass === 0) await afterFirstPass(findings, primarySample.net);
  }
  return findings;
}

async function findMediaRefusals(edge: string | null): Promise<MediaRefusals> {
  const token = session.getAccessToken();
  if (!edge || !token) return { primary: false, edge: false };
  const [primaryAnswer, edgeAnswer] = await Promise.all([
    mediaSample(PRIMARY_ORIGIN, token),
    mediaSample(edge, token),
  ]);
  return { primary: mediaBroken(primaryAnswer, edgeAnswer), edge: mediaBroken(edgeAnswer, primaryAnswer) };
}

function addVotes(findings: ProbeFindings, primary: HealthSample, edge: HealthSample | null) {
  if (primary.net) {
    findings.regions.push(primary.net);
    // The first region ever reported is used at once, before the probe has ended.
    if (!networkHint()) rememberHint({ net: primary.net, media: true, at: Date.now() });
  }
  if (primary.appApiCn !== undefined) findings.mayUseEdge.push(primary.appApiCn);
  if (Number.isFinite(primary.ms)) findings.appSite.push(primary.appSite === true);
  if (primary.net || edge?.net) findings.regionSeen = true;
}

/** Positive if most votes are true; 0 for a tie or no votes. */
const majority = (votes: readonly boolean[]) => votes.filter(Boolean).length - votes.length / 2;

/** Returns whether the origin in mainland China suits the user. */
export function rememberFindings(findings: ProbeFindings): boolean {
  const votedRegion = majority(findings.regions.map((region) => region === 'cn')) > 0 ? 'cn' : 'global';
  const net = findings.regions.length ? votedRegion : networkHint();
  rememberHint({ net, media: findings.regionSeen || serverStreamsLibraryVideo(), at: Date.now() });
  // Read before `rememberAppSite`, so without a mainland site that was found just now.
  const isEdgeSuitable = onMainland();
  const mayUseEdge = majority(findings.mayUseEdge);
  if (mayUseEdge !== 0) rememberMainlandApi(mayUseEdge > 0);
  const appSite = findings.appSite.at(-1);
  if (appSite !== undefined) rememberAppSite(appSite);
  return isEdgeSuitable;
}
