import { Redirect, useLocalSearchParams } from 'expo-router';
import { asHref } from '@/navigation/openRoutes';
import { type ShareViewerLink, shareViewerHref } from '@/render/links/shareViewerLinks';

/** In browsers, a shared link opens this page. On phones, Android opens the viewer directly. */
export function SharedWebLink({ kind }: Pick<ShareViewerLink, 'kind'>) {
  const { token } = useLocalSearchParams();
  return <Redirect href={asHref(shareViewerHref({ kind, token: typeof token === 'string' ? token : '' }))} />;
}
