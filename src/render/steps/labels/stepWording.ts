import { useMemo } from 'react';
import type { ThreadsPage } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import type { UiLanguage } from '@/i18n/languages';
import { type Translate, useTranslation } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';

export type Named = { readonly id: string; readonly name?: string | null };

/** What it takes to word a step: the language, and names of what steps only mention by id. */
export type StepWording = {
  t: Translate;
  language: UiLanguage;
  bots: readonly Named[];
  skills?: readonly Named[];
};

const botsOf = memoize(({ threads }: ThreadsPage): readonly Named[] =>
  threads.flatMap(({ bot, bots }) => [...(bot ? [bot] : []), ...(bots ?? [])]),
);

const isSame = (a: readonly Named[], b: readonly Named[]) =>
  a.length === b.length && a.every(({ id, name }, index) => id === b[index]?.id && name === b[index]?.name);

const NO_BOTS: readonly Named[] = [];
let known = NO_BOTS;

/** The user's assistants, as far as the thread list on this device names them; the same list until they change. */
function cachedBots(): readonly Named[] {
  const page = queryClient.getQueryData(threadsQuery.queryKey);
  const bots = page ? botsOf(page) : NO_BOTS;
  if (!isSame(bots, known)) known = bots;
  return known;
}

export function useStepWording(): StepWording {
  const { t, i18n } = useTranslation();
  const bots = cachedBots();
  return useMemo(() => ({ t, language: i18n.language, bots }), [t, i18n, bots]);
}
