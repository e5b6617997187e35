import type { UiLanguage } from '@/i18n/languages';
import { fixedNumber } from '@/i18n/numbers';
import type { TextKey } from '@/i18n/translation';
import type { ConnectorEndpoint, ConnectorParam } from '@/skills/records/connectorRecords';
import type { ThemeColors } from '@/ui/theme/palettes';

type Texts = Pick<ConnectorEndpoint, 'description_zh' | 'description_en'>;

const isChinese = (language: UiLanguage) => language.startsWith('zh');

export const endpointTitle = ({ title, title_en }: ConnectorEndpoint, language: UiLanguage): string =>
  (!isChinese(language) && title_en) || title || title_en || '';

export const endpointDescription = (
  { description_zh, description_en }: Texts,
  language: UiLanguage,
): string =>
  (isChinese(language) ? description_zh || description_en : description_en || description_zh) ?? '';

/** Endpoints that can't be tried here open the connector's own app. */
export const methodLabel = ({ testable, method }: ConnectorEndpoint): string =>
  testable ? (method || 'GET').toUpperCase() : 'APP';

/** Endpoints of these connectors are named by their whole id. */
const WHOLE_IDS = /^(?:amap|rail12306):/;

/** The name by which the assistant calls an endpoint, such as "reddit.search". */
export function endpointName(connectorId: string, { id, testable }: ConnectorEndpoint): string {
  if (!id.includes(':') || WHOLE_IDS.test(id)) return id;
  return `${connectorId}.${testable ? 'search' : id.slice(id.lastIndexOf(':') + 1)}`;
}

type ParamValues = Readonly<Record<string, string>>;

export const sampleOf = ({ sample }: ConnectorParam): string => (sample ? String(sample) : '');

export const samplesOf = (params: readonly ConnectorParam[]): ParamValues =>
  Object.fromEntries(params.map((param) => [param.name, sampleOf(param)]));

export const lacksRequiredValue = (params: readonly ConnectorParam[], values: ParamValues): boolean =>
  params.some(({ name, required }) => required && !values[name]?.trim());

export const filledValues = (params: readonly ConnectorParam[], values: ParamValues): ParamValues =>
  Object.fromEntries(
    params.flatMap(({ name }) => {
      const value = values[name]?.trim();
      return value ? [[name, value] as const] : [];
    }),
  );

const STATUS_TEXTS = new Map<number, TextKey>([
  [0, 'connectors.statusOffline'],
  [400, 'connectors.statusBad'],
  [402, 'connectors.statusCredits'],
  [404, 'connectors.statusMissing'],
  [429, 'connectors.statusBusy'],
]);

const isSuccess = (status: number) => status >= 200 && status < 300;

export function statusText(status: number): TextKey {
  if (isSuccess(status)) return 'connectors.statusOk';
  return STATUS_TEXTS.get(status) ?? (status >= 500 ? 'connectors.statusDown' : 'connectors.statusFailed');
}

export const statusColor = (status: number, colors: ThemeColors): string =>
  isSuccess(status) ? colors.success : status >= 500 || status === 0 ? colors.danger : colors.warning;

export const secondsOf = (elapsedMs: number): string =>
  fixedNumber(elapsedMs / 1000, elapsedMs < 10_000 ? 1 : 0);
