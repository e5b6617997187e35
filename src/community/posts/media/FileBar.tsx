/*
 * Shows a file post as a media bar with a tile for its kind, its title and a subtitle made from
 * the file's extension.
 */
import type { CommunityPost } from '@/api/endpoints/people/community';
import { CardTile } from '@/files/cards/FileCardRow';
import { fileExtOf, fileKindGlyph, fileSubtitle, fileTitle } from '@/files/cards/fileCardNames';
import { humanSize } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { type MediaAction, MediaBar } from './MediaBar';
import { mediaName } from './mediaLayout';

type FileBarProps = { post: CommunityPost; action: MediaAction; showSize?: boolean };

export function FileBar({ post, action, showSize = false }: FileBarProps) {
  const { t } = useTranslation();
  const name = mediaName(post);
  const extension = fileExtOf(name);
  // A size that is missing, 0 or not wanted becomes an empty text. The filter below drops it, so
  // the subtitle doesn't end in a lone ' · '.
  const size = showSize && post.file?.size ? humanSize(post.file.size) : '';
  return (
    <MediaBar
      icon={<CardTile compact icon={fileKindGlyph(extension)} />}
      title={fileTitle(name, extension)}
      subtitle={[fileSubtitle(t, extension), size].filter(Boolean).join(' · ')}
      action={action}
    />
  );
}
