import { useEffect } from 'react';
import { api } from '@/api/api';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { DownloadButton } from '@/files/cards/DownloadButton';
import { fileKindGlyph, fileSubtitle, fileTitle } from '@/files/cards/fileCardNames';
import { useWorkIcon } from '@/files/icons/workIcons';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { PLAYABLE_VIDEO_EXTENSIONS } from '../../media/playableVideos';
import { ChatVideoCard } from '../video/ChatVideoCard';
import { WorkTile } from '../WorkTile';
import type { BuildViewProps } from './BuildCard';
import { BuildFrame } from './BuildFrame';
import { failureLine } from './buildJob';
import { downloadAction, useBuiltFile, viewerItem } from './builtFile';
import { StopBuild } from './StopBuild';

export function FileBuild({ data, job, isLink, messageId }: BuildViewProps) {
  const { t } = useTranslation();
  const viewer = useAttachmentViewer();
  const { phase } = job;
  const { file, isVersionKnown } = useBuiltFile(data, job, job.title || t('fileCard.kind_file'));
  const title = fileTitle(file.name, file.ext);
  const icon = useWorkIcon('doc', phase === 'done' ? job.fileId : '');

  const item = phase === 'done' ? viewerItem(file) : null;
  const preloadedItem = !isLink && isVersionKnown ? item : null;
  const preloadUri = preloadedItem?.uri;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each file, not at every drawing
  useEffect(() => {
    if (preloadedItem) viewer.preload(preloadedItem);
  }, [preloadUri]);

  const { chatId, path, ext } = file;
  if (phase === 'done' && !isLink && PLAYABLE_VIDEO_EXTENSIONS.includes(ext) && chatId && path) {
    const source = canonicalApiUrl(api.sandboxFileUrl(chatId, path));
    return <ChatVideoCard source={source} name={file.name} messageId={messageId} />;
  }

  const open = () => {
    if (!item) return;
    if (file.fileId && !file.sharedChatId) api.markWorkOpened('doc', file.fileId);
    viewer.open(item);
  };
  const line = {
    running: t('fileCard.generating'),
    failed: failureLine(job),
    cancelled: t('fileCard.stopped'),
    done: fileSubtitle(t, file.ext, file.version),
  }[phase];
  const download = phase === 'done' ? downloadAction(file) : null;
  return (
    <BuildFrame
      data={data}
      job={job}
      isLink={isLink}
      title={title}
      line={line}
      tile={<WorkTile icon={icon} glyph={fileKindGlyph(file.ext)} />}
      openable={isLink || item !== null}
      hasArrow={isLink}
      onOpen={open}
    >
      {phase === 'running' && !isLink && <StopBuild data={data} />}
      {download && <DownloadButton onDownload={download} />}
    </BuildFrame>
  );
}
