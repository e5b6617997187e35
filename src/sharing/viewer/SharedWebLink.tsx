import { Redirect, useLocalSearchParams } from 'expo-router';
import { asHref } from '@/navigation/openRoutes';
import { type ShareViewerLink, shareViewerHref } from '@/render/links/shareViewerLinks';

/** Browsers open the page that a link names. Phones know such links, and open the viewer itself. */
export function SharedWebLink({ kind }: Pick<ShareViewerLink, 'kind'>) {
  const { token } = useLocalSearchParams();
  return <Redirect href={asHref(shareViewerHref({ kind, token: typeof token === 'string' ? token : '' }))} />;
}
