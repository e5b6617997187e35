import type { CommunityPost } from '@/api/endpoints/people/community';
import { fileExtOf } from '@/files/cards/fileCardNames';
import { shownFileName } from '@/files/shownFileName';
import { SLIDE_EXTS } from '@/work/library/fileThumbnails';

/** How a post shows its app or file. `bare`: only the name, because there is no preview. */
type MediaForm = 'app' | 'picture' | 'document' | 'bare';

type Media = Pick<CommunityPost, 'kind' | 'title' | 'file'>;

export function mediaForm({ kind, file }: Media): MediaForm {
  if (kind === 'app') return 'app';
  if (!file?.preview_url) return 'bare';
  if (file.type === 'image' || file.type === 'video') return 'picture';
  return file.type === 'document' ? 'document' : 'bare';
}

export const mediaName = ({ title, file }: Media): string => shownFileName(file?.name || title);

/** Width divided by height of the first page, assumed until the preview has loaded: slides or A4 paper. */
export const expectedPageShape = (media: Media): number =>
  SLIDE_EXTS.has(fileExtOf(mediaName(media))) ? 16 / 9 : Math.SQRT1_2;

/** From this shape on, a page is shown as a whole; of higher pages, only the upper part. */
const WIDE_ASPECT_RATIO = 1.15;
const MAX_ASPECT_RATIO = 2.4;
const MAX_HEIGHT = 520;

export const isWidePage = (form: MediaForm, shape: number) =>
  form === 'document' && shape >= WIDE_ASPECT_RATIO;

const wideHeight = (width: number, shape: number) => Math.round(width / Math.min(shape, MAX_ASPECT_RATIO));

export function cardPictureHeight(form: MediaForm, width: number, shape: number): number {
  if (form === 'bare') return 0;
  if (form === 'app') return Math.round(width * 0.8);
  if (form === 'picture') return Math.round(width * 0.75);
  return isWidePage(form, shape) ? wideHeight(width, shape) : Math.round((width * 2) / 3);
}

export function pagePictureHeight(form: MediaForm, width: number, shape: number): number {
  if (isWidePage(form, shape)) return wideHeight(width, shape);
  return Math.round(Math.min(form === 'picture' ? width : width * 1.05, MAX_HEIGHT));
}
