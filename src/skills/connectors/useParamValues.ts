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
const SECRET_NAME = /pass(?:word|code|phrase)|pwd|secret|token|cookie|credential|auth(?!or)|key(?!word)/i;

/** Typed values are stored until the endpoint is called, even if the page is closed. */
export function useParamValues(endpointName: string, params: readonly ConnectorParam[]) {
  const draftName = `params:${endpointName}`;
  const samples = samplesOf(params);
  // Draws the fields again once stored values from the last session have loaded.
  useComposerDraftsReady();
  const [typedValues, setTypedValues] = useState<Values | null>(null);
  const values = typedValues ?? { ...samples, ...readValues(parseJson(keptText(draftName) ?? '')) };
  const storeValues = (next: Values) => {
    setTypedValues(next);
    const changedValues = Object.entries(next).filter(
      ([param, value]) => value !== (samples[param] ?? '') && !SECRET_NAME.test(param),
    );
    keepText(draftName, changedValues.length ? JSON.stringify(Object.fromEntries(changedValues)) : null);
  };
  return {
    values,
    isChanged: params.some((param) => (values[param.name] ?? '') !== (samples[param.name] ?? '')),
    setValue: (param: string, value: string) => storeValues({ ...values, [param]: value }),
    reset: () => storeValues(samples),
    markUsed: () => {
      setTypedValues(values);
      keepText(draftName, null);
    },
  };
}
