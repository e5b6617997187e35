export type {
  ConnectorCallResult,
  ConnectorCatalog,
  ConnectorEndpoint,
  ConnectorExample,
  ConnectorParam,
  ConnectorPlatform,
} from '@/api/endpoints/work/connectors';

/**
 * Begins with the plural 'connectors', so prefix matching on it misses the detail records.
 */
export const connectorListKey = (ownerId: string) => ['connectors', ownerId] as const;

/**
 * `connectorDetailKey('u', 'c')` gives ['connector', 'u', 'c'].
 */
export const connectorDetailKey = (ownerId: string, connectorId: string) =>
  ['connector', ownerId, connectorId] as const;
