/*
 * Opens the compose page, either empty or prefilled with an app or file, whose details travel as
 * route parameters.
 */
import { pushPage, type RouteParams } from '@/navigation/openRoutes';

const MAX_TITLE_LENGTH = 200;

type PublishTarget =
  | { kind: 'app'; appId?: string | null; title?: string | null }
  | { kind: 'file'; fileId?: string | null; title?: string | null; mime?: string | null };

/**
 * Without an id, kind and mime are left out too, but a title is still passed. Empty values produce
 * no parameter at all.
 */
function paramsOf(target: PublishTarget): RouteParams {
  const id = target.kind === 'app' ? target.appId : target.fileId;
  const mime = target.kind === 'file' && target.mime;
  return {
    ...(id && { kind: target.kind, id, ...(mime && { mime }) }),
    ...(target.title && { title: target.title.slice(0, MAX_TITLE_LENGTH) }),
  };
}

export const openCommunityPublish = (target?: PublishTarget) =>
  pushPage({ pathname: '/community/compose', params: target ? paramsOf(target) : {} });
