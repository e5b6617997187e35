import { parentOf } from '@/files/folderPaths';
import type { Route, RouteParams } from '@/navigation/openRoutes';

type ComputerName = { readonly device_id: string; readonly name?: string | null };

/** Servers that the user added by address. They have a terminal instead of a screen. */
export const isSshServer = (deviceId: string) => deviceId.startsWith('ssh-');

export const computerScreenRoute = ({ device_id, name }: ComputerName, conversationId = ''): Route => ({
  pathname: isSshServer(device_id) ? '/ssh-server' : '/computer-screen',
  params: { device_id, name: name ?? '', conversation_id: conversationId },
});

type CloudScreen = {
  /** The page also follows the chat's running reply. */
  asConversation?: boolean;
  /** The user takes control of the browser as soon as the page opens. */
  takeover?: boolean;
};

export const cloudScreenRoute = (
  conversationId = '',
  { asConversation = false, takeover = false }: CloudScreen = {},
): Route => ({
  pathname: '/browser',
  params: conversationId
    ? {
        view: conversationId,
        ...(asConversation && { conversationId }),
        ...(takeover && { takeover: '1' }),
      }
    : {},
});

export function computerFileRoute(path: string): Route {
  const folder = parentOf(path);
  return { pathname: '/computer-files', params: { ...(folder && { path: folder }), focus: path } };
}

/** `panel` "privacy" opens the sheet about privacy at once. */
export const cloudHomeRoute = (panel = ''): Route => ({
  pathname: '/cloud-computer',
  params: panel ? { panel } : {},
});

/** Parameters of the computer tab, which shows one computer at a time. Null selects the cloud computer. */
export const computerScreenParams = (device: ComputerName | null, conversationId = ''): RouteParams => ({
  tab: device ? 'device' : 'cloud',
  device_id: device?.device_id ?? '',
  name: device?.name ?? '',
  conversation_id: conversationId,
});

/**
 * Members of a chat use this id to access the computers that the chat's owner shares. Requests send it as `app`,
 * where the id of a small app selects the browser of that app.
 */
export const sharedComputerApp = (conversationId: string) => `shared:${conversationId}`;
