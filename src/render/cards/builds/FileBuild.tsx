import { router } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { DownloadButton } from '@/files/cards/DownloadButton';
import { fileKindGlyph, fileSubtitle, fileTitle } from '@/files/cards/fileCardNames';
import { useWorkIcon } from '@/files/icons/workIcons';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { PLAYABLE_VIDEOS } from '../../media/playableVideos';
import { CardFrame } from '../CardFrame';
import { CardRow } from '../CardRow';
import { ChatVideoCard } from '../video/ChatVideoCard';
import { WorkTile } from '../WorkTile';
import { BuildActivity } from './BuildActivity';
import type { BuildLook } from './BuildCard';
import { downloadOf, useBuiltFile, viewerTarget } from './buildFileTarget';
import { StopBuild } from './StopBuild';

export function FileBuild({ data, job, isLink, messageId }: BuildLook) {
  const { t } = useTranslation();
  const viewer = useAttachmentViewer();
  const { phase, steps } = job;
  const { file, checked } = useBuiltFile(data, job, job.title || t('fileCard.kind_file'));
  const title = fileTitle(file.name, file.ext) || file.name;
  const icon = useWorkIcon(phase === 'done' ? 'doc' : '', job.fileId);

  const target = phase === 'done' ? viewerTarget(file) : null;
  const ready = !isLink && checked ? target : null;
  const preload = ready?.uri;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each file, not at every drawing
  useEffect(() => {
    if (ready) viewer.preload(ready);
  }, [preload]);

  const { chatId, path, ext } = file;
  if (phase === 'done' && !isLink && PLAYABLE_VIDEOS.includes(ext) && chatId && path) {
    const source = canonicalApiUrl(api.sandboxFileUrl(chatId, path));
    return <ChatVideoCard source={source} name={file.name} messageId={messageId} />;
  }

  const open = () => {
    if (isLink) {
      router.push(asHref({ pathname: '/chat/[id]', params: { id: data.conversationId ?? '' } }));
    } else if (target) {
      if (file.fileId && !file.sharedChatId) api.markWorkOpened('doc', file.fileId);
      viewer.open(target);
    }
  };
  const line = {
    running: t('fileCard.generating'),
    failed: t('fileCard.notCreated'),
    cancelled: t('fileCard.stopped'),
    done: fileSubtitle(t, file.ext, file.version),
  }[phase];
  const download = phase === 'done' ? downloadOf(file) : null;
  return (
    <CardFrame>
      <View style={styles.row}>
        <Touchable
          disabled={phase === 'running' || !(isLink || target)}
          onPress={open}
          accessibilityLabel={`${title}, ${line}`}
          style={styles.main}
        >
          <CardRow
            leading={<WorkTile icon={icon} glyph={fileKindGlyph(file.ext)} />}
            title={title}
            line={line}
            busy={phase === 'running'}
            trailing={isLink && phase !== 'running' ? undefined : false}
          />
        </Touchable>
        {phase === 'running' && !isLink && <StopBuild data={data} />}
        {download && <DownloadButton onDownload={download} />}
      </View>
      <BuildActivity steps={steps} live={phase === 'running'} />
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  main: { flex: 1, minWidth: 0 },
});
