import { router } from 'expo-router';
import { asHref } from '@/navigation/openRoutes';

const open = (pathname: string) => (id: string) => router.push(asHref({ pathname, params: { id } }));

export const openSkillPage = open('/skill/[id]');
export const openConnectorPage = open('/connector/[id]');
