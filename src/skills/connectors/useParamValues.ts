import { useState } from 'react';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { mapOf, text } from '@/lib/readers';
import type { ConnectorParam } from '@/skills/records/connectorRecords';
import { samplesOf } from './endpointTexts';

type Values = Readonly<Record<string, string>>;

const readValues = mapOf(text);

/** Parameters whose values must not be stored on the device. "keyword" and "author" are harmless. */
const SECRET = /pass(?:word|code|phrase)|pwd|secret|token|cookie|credential|auth(?!or)|key(?!word)/i;

/** Typed values are stored until the endpoint is called, even if the page is closed. */
export function useParamValues(endpointName: string, params: readonly ConnectorParam[]) {
  const name = `params:${endpointName}`;
  const samples = samplesOf(params);
  // Draws the fields again once stored values from the last session have loaded.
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
    noteUsed: () => {
      setTyped(values);
      keepText(name, null);
    },
  };
}
