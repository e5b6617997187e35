/*
 * Loads the list of connectors without the drawings of their logos, then adds these from the first
 * source that has them: the module's variable, the query cache, or a separate request. The list's
 * revision decides whether kept logos still fit. If no source delivers, the full list is loaded
 * instead.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { type ConnectorCatalog, type ConnectorPlatform, connectorListKey } from './connectorRecords';

type Logo = NonNullable<ConnectorPlatform['logo']>;
type Logos = ReadonlyMap<string, Logo>;

/** The logos loaded last. They are the same for all accounts and rarely change. */
let lastLogos: { revision: string; logos: Logos } | null = null;

const logosIn = (connectors: readonly ConnectorPlatform[]): Logos =>
  new Map(connectors.flatMap(({ id, logo }) => (logo?.body ? [[id, logo] as const] : [])));

/** Returns null if this revision isn't cached, or if its logos are missing although there should be some. */
function cachedLogos(
  client: QueryClient,
  ownerId: string,
  revision: string,
  hasLogos: boolean,
): Logos | null {
  if (lastLogos?.revision === revision) return lastLogos.logos;
  const cached = client.getQueryData<ConnectorCatalog>(connectorListKey(ownerId));
  if (cached?.logo_rev !== revision) return null;
  const logos = logosIn(cached.platforms ?? []);
  // A cached list may have the right revision but only view boxes. Taking its empty map as the
  // answer would leave the connectors without logos.
  if (!logos.size && hasLogos) return null;
  lastLogos = { revision, logos };
  return logos;
}

async function readLogos(
  connectors: readonly ConnectorPlatform[],
  revision: string,
  options: { ownerId: string; signal?: AbortSignal },
): Promise<Logos | null> {
  const answer = await api.getConnectorLogos(revision, options);
  if (!answer.logos) return null;
  // A logo may arrive as a bare string, so its view box is taken from the list: "<a/>" with "0 0 9
  // 9" becomes { body: '<a/>', vb: '0 0 9 9' }.
  const viewBoxes = new Map(connectors.map(({ id, logo }) => [id, logo?.vb]));
  const logos = new Map(
    Object.entries(answer.logos).flatMap(([id, logo]) => {
      const { body, vb } = typeof logo === 'string' ? { body: logo, vb: null } : logo;
      return body ? [[id, { body, vb: vb ?? viewBoxes.get(id) ?? '' }] as const] : [];
    }),
  );
  if (!logos.size && connectors.some(({ logo }) => logo)) return null;
  // Logos of another revision are used this once but not kept, or they would later pass for this
  // one.
  if (!answer.rev || answer.rev === revision) lastLogos = { revision, logos };
  return logos;
}

/** Logos are most of the data, so they are loaded only if their revision has changed. */
export async function fetchConnectorCatalog(
  client: QueryClient,
  ownerId: string,
  signal?: AbortSignal,
): Promise<ConnectorCatalog> {
  const options = { ownerId, signal };
  const catalog = await api.getSocialPlatformsLite(options);
  const { logo_rev: revision, platforms } = catalog;
  if (!revision || !platforms) return catalog;
  const hasLogos = platforms.some(({ logo }) => logo);
  const logos =
    cachedLogos(client, ownerId, revision, hasLogos) ??
    (await readLogos(platforms, revision, options).catch((failure) => {
      // A cancelled call must end here, or it would go on to request the full list. Other failures
      // lead to that list.
      if (signal?.aborted) throw failure;
      return null;
    }));
  if (!logos) return api.getSocialPlatforms(options);
  return {
    ...catalog,
    platforms: platforms.map((connector) => ({
      ...connector,
      logo: logos.get(connector.id) ?? (connector.logo?.body ? connector.logo : null),
    })),
  };
}
