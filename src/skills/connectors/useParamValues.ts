import { useState } from 'react';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { mapOf, text } from '@/lib/readers';
import type { ConnectorParam } from '@/skills/records/connectorRecords';
import { samplesOf } from './endpointTexts';

type Values = Readonly<Record<string, string>>;

const readValues = mapOf(text);

/** Names of what must not lie on the device. Keywords and authors may. */
const SECRET = /pass(?:word|code|phrase)|pwd|secret|token|cookie|credential|auth(?!or)|key(?!word)/i;

/** What is filled in for an endpoint. Until it has run with that, it outlives the page. */
export function useParamValues(endpointName: string, params: readonly ConnectorParam[]) {
  const name = `params:${endpointName}`;
  const samples = samplesOf(params);
  // What the last run of the app left may come a little later than the page.
  useComposerDraftsReady();
  const [typed, setTyped] = useState<Values | null>(null);
  const values = typed ?? { ...samples, ...readValues(parseJson(keptText(name) ?? '')) };
  const show = (next: Values) => {
    setTyped(next);
    const written = Object.entries(next).filter(
      ([param, value]) => value !== (samples[param] ?? '') && !SECRET.test(param),
    );
    keepText(name, written.length ? JSON.stringify(Object.fromEntries(written)) : null);
  };
  return {
    values,
    isChanged: params.some((param) => (values[param.name] ?? '') !== (samples[param.name] ?? '')),
    write: (param: string, value: string) => show({ ...values, [param]: value }),
    reset: () => show(samples),
    /** It has run. */
    noteUsed: () => {
      setTyped(values);
      keepText(name, null);
    },
  };
}
