import { createContext, use, useMemo } from 'react';
import type { ThreadsPage } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import type { UiLanguage } from '@/i18n/languages';
import { type TextKey, type Translate, useTranslation } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';

export type NamedItem = { readonly id: string; readonly name?: string | null };

/** `bots` and `skills` contain the names for ids in the steps. */
export type StepWording = {
  t: Translate;
  language: UiLanguage;
  bots: readonly NamedItem[];
  skills?: readonly NamedItem[];
  /** The reader is a guest in the chat, and the steps run on the owner's computer. */
  forGuest?: boolean;
};

/** True in a chat that belongs to another user. */
export const StepsForGuestContext = createContext(false);

const GUEST_TEXTS = {
  'chat.toolLocal': 'chat.toolOwnersComputer',
  'chat.toolComputerUseRunning': 'chat.toolOwnersComputer',
  'chat.toolComputerUseDid': 'chat.toolDidOwnersComputer',
  'botCapabilities.status.waiting': 'chat.waitsForOwner',
} satisfies Partial<Record<TextKey, TextKey>>;

const hasGuestText = (key: TextKey): key is keyof typeof GUEST_TEXTS => key in GUEST_TEXTS;

/** Translates a text that says "you" to the owner; guests read a text about the owner instead. */
export const textForReader = ({ t, forGuest }: StepWording, key: TextKey): string =>
  t(forGuest && hasGuestText(key) ? GUEST_TEXTS[key] : key);

const botsOf = memoize(({ threads }: ThreadsPage): readonly NamedItem[] =>
  threads.flatMap(({ bot, bots }) => [...(bot ? [bot] : []), ...(bots ?? [])]),
);

const isSame = (a: readonly NamedItem[], b: readonly NamedItem[]) =>
  a.length === b.length && a.every(({ id, name }, index) => id === b[index]?.id && name === b[index]?.name);

const NO_BOTS: readonly NamedItem[] = [];
let lastBots = NO_BOTS;

/** The assistants in the cached thread list. Returns the same array until a name changes. */
function cachedBots(): readonly NamedItem[] {
  const page = queryClient.getQueryData(threadsQuery.queryKey);
  const bots = page ? botsOf(page) : NO_BOTS;
  if (!isSame(bots, lastBots)) lastBots = bots;
  return lastBots;
}

export function useStepWording(): StepWording {
  const { t, i18n } = useTranslation();
  const bots = cachedBots();
  const forGuest = use(StepsForGuestContext);
  return useMemo(() => ({ t, language: i18n.language, bots, forGuest }), [t, i18n, bots, forGuest]);
}
