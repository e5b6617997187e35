import { router } from 'expo-router';
import { openAppSection, type RouteParams } from './openRoutes';

type Screens = { readonly routes: readonly Screen[] };
type Screen = { readonly name: string; readonly params?: object; readonly state?: Screens };

export type Conversation = { kind: 'chat' | 'room'; id: string };

const SHOWN_ON = {
  chat: { page: 'chat/[id]', section: 'assistant', param: 'id' },
  room: { page: 'rooms/[rid]', section: 'room', param: 'rid' },
} as const;

const textsOf = ({ params }: Screen): RouteParams =>
  Object.fromEntries(Object.entries(params ?? {}).filter(([, value]) => typeof value === 'string'));

export function returnToConversation({ kind, id }: Conversation, root: Screens | undefined): boolean {
  const { page, section, param } = SHOWN_ON[kind];
  const shows = (name: string) => (screen: Screen) => screen.name === name && textsOf(screen)[param] === id;
  const stack = root?.routes[0]?.state?.routes ?? [];

  const above = stack.length - 1 - stack.findLastIndex(shows(page));
  if (above < stack.length) {
    if (above > 0) router.dismiss(above);
    return true;
  }
  const sections = stack.findLast(({ name }) => name === '(tabs)')?.state?.routes;
  const open = sections?.find(shows(section));
  if (open) openAppSection({ pathname: `/(tabs)/${section}`, params: textsOf(open) });
  return open !== undefined;
}
