/*
 * Turns posts and people into navigation: to the shown app or file, to the post's own page, to a
 * person's page, or to the compose page with the post's details filled in. Nothing here reads or
 * changes cached data.
 */
import type { CommunityPost } from '@/api/endpoints/people/community';
import { pushPage } from '@/navigation/openRoutes';
import { openApp } from '@/render/cards/openApp';
import { openShareViewer } from '@/render/links/openShareViewer';
import { openCommunityPublish } from './openCommunityPublish';

/** Opens the app or file that a post shows. */
export function openPostTarget({ kind, title, app, file }: CommunityPost) {
  // An app without a url or a file without a token opens nothing.
  if (kind === 'app' && app?.url) openApp({ url: app.url, title: title ?? '' });
  if (kind === 'file' && file?.token) openShareViewer('file', file.token, file.name || title || '');
}

/**
 * The comment parameter is present only when startsComment is true.
 */
export const openCommunityPost = (id: string, { startsComment = false } = {}) =>
  pushPage({ pathname: '/community/[id]', params: { id, ...(startsComment && { comment: '1' }) } });

export const openCommunityUser = ({ id, name }: { id: string; name?: string | null }) =>
  pushPage({ pathname: '/community/user/[uid]', params: { uid: id, name: name ?? '' } });

export function editCommunityPost({ kind, title, app, file }: CommunityPost) {
  // For files, the file's own name comes before the post's title.
  openCommunityPublish(
    kind === 'app'
      ? { kind, appId: app?.id, title }
      : { kind: 'file', fileId: file?.id, title: file?.name || title, mime: file?.mime_type },
  );
}
