import type { Route } from '@/navigation/openRoutes';

type ComputerName = { readonly device_id: string; readonly name: string };

/** The page on which the user watches a linked computer and takes it over. */
export const computerScreenRoute = ({ device_id, name }: ComputerName, conversationId = ''): Route => ({
  pathname: device_id.startsWith('ssh-') ? '/ssh-server' : '/computer-screen',
  params: { device_id, name, conversation_id: conversationId },
});

/** The cloud computer at work for a chat. */
export const cloudScreenRoute = (conversationId: string, takeover: boolean): Route => ({
  pathname: '/browser',
  params: { view: conversationId, conversationId, ...(takeover && { takeover: '1' }) },
});
