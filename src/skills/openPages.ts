import { pushPage } from '@/navigation/openRoutes';

const open = (pathname: string) => (id: string) => pushPage({ pathname, params: { id } });

export const openSkillPage = open('/skill/[id]');
export const openConnectorPage = open('/connector/[id]');
