import { useLocalSearchParams } from 'expo-router';
import type { ComponentType } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { textOf } from '@/lib/readers';
import { shareViewerToken } from '@/render/links/shareViewerLinks';

export type SharedLinkProps = {
  /** "" if the link is invalid. */
  token: string;
  titleFromLink: string;
  signedIn: boolean;
};

/** The key mounts the content again for each user, so that nobody sees what was loaded for another one. */
export function SharedLink({ content: Content }: { content: ComponentType<SharedLinkProps> }) {
  const { token: tokenParam, title } = useLocalSearchParams();
  const { user, initializing } = useAuth();
  if (initializing) return null;
  const token = shareViewerToken({ share_token: textOf(tokenParam).trim() });
  return (
    <Content
      key={`${user?.id ?? ''}:${token}`}
      token={token}
      titleFromLink={textOf(title).trim()}
      signedIn={user !== null}
    />
  );
}
