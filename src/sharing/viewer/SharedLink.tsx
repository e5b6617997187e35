import { useLocalSearchParams } from 'expo-router';
import type { ComponentType } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { textOf } from '@/lib/readers';
import { shareViewerToken } from '@/render/links/shareViewerLinks';

export type SharedLinkProps = {
  /** "" for a link that can't be one. */
  token: string;
  /** What the link was called where it stood. */
  givenTitle: string;
  signedIn: boolean;
};

/** The content of a link, which starts over for each user: nothing that one could see is left for the next. */
export function SharedLink({ content: Content }: { content: ComponentType<SharedLinkProps> }) {
  const { token: given, title } = useLocalSearchParams();
  const { user, initializing } = useAuth();
  if (initializing) return null;
  const token = shareViewerToken({ share_token: textOf(given).trim() });
  return (
    <Content
      key={`${user?.id ?? ''}:${token}`}
      token={token}
      givenTitle={textOf(title).trim()}
      signedIn={user !== null}
    />
  );
}
