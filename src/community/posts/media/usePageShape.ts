import { useReducer } from 'react';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { aspectRatioOf, rememberAspectRatio } from '@/render/media/aspectRatios';
import { expectedPageShape, mediaForm } from './mediaLayout';

const TOLERANCE = 0.005;

/**
 * Width divided by height of a document's first page: measured if its preview has been shown before,
 * otherwise assumed.
 */
export function usePageShape(post: CommunityPost) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const address = (mediaForm(post) === 'document' && post.file?.preview_url) || '';
  const onPageSize = (width: number, height: number) => {
    const measured = width / height;
    if (!address || Math.abs(measured - (aspectRatioOf(address) ?? 0)) < TOLERANCE) return;
    rememberAspectRatio(address, measured);
    redraw();
  };
  return { shape: aspectRatioOf(address) ?? expectedPageShape(post), onPageSize };
}
