import { router } from 'expo-router';
import { openAppSection, type RouteParams } from './openRoutes';

type Screens = { readonly routes: readonly Screen[] };
type Screen = { readonly name: string; readonly params?: object; readonly state?: Screens };

export type Conversation = { kind: 'chat' | 'room'; id: string };

/** A conversation is shown by a page above the tabs, or by a section of the tabs. */
const SHOWN_ON = {
  chat: { page: 'chat/[id]', section: 'assistant', param: 'id' },
  room: { page: 'rooms/[rid]', section: 'room', param: 'rid' },
} as const;

const textParams = ({ params }: Screen): RouteParams =>
  Object.fromEntries(Object.entries(params ?? {}).filter(([, value]) => typeof value === 'string'));

/** Goes back to the screen that shows the conversation. Returns false if there is none. */
export function returnToConversation({ kind, id }: Conversation, root: Screens | undefined): boolean {
  const { page, section, param } = SHOWN_ON[kind];
  const shows = (name: string) => (screen: Screen) =>
    screen.name === name && textParams(screen)[param] === id;
  const stack = root?.routes[0]?.state?.routes ?? [];

  const position = stack.findLastIndex(shows(page));
  if (position !== -1) {
    const pagesAbove = stack.length - 1 - position;
    if (pagesAbove > 0) router.dismiss(pagesAbove);
    return true;
  }
  const sections = stack.findLast(({ name }) => name === '(tabs)')?.state?.routes;
  const openSection = sections?.find(shows(section));
  if (openSection) openAppSection({ pathname: `/(tabs)/${section}`, params: textParams(openSection) });
  return openSection !== undefined;
}
