import type { OpenChat } from '@/chat/openChat';
import { memoize } from '@/lib/memoize';

/** Creates a state for each open chat when it is first used. */
export const perChat = <State>(make: () => State): ((chat: OpenChat) => State) => memoize(() => make());
