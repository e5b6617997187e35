/*
 * Opens the page of a skill or connector by pushing its route.
 */
import { pushPage } from '@/navigation/openRoutes';

const openPage = (pathname: string) => (id: string) => pushPage({ pathname, params: { id } });

export const openSkillPage = openPage('/skill/[id]');
export const openConnectorPage = openPage('/connector/[id]');
