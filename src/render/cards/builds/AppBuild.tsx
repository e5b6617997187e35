import { api } from '@/api/api';
import { useWorkIcon } from '@/files/icons/workIcons';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { isChangeByChat } from '@/render/markup/cardTags';
import { useToast } from '@/ui/notices/useToast';
import { appSite } from '../appSite';
import { openApp } from '../openApp';
import { WorkTile } from '../WorkTile';
import type { BuildViewProps } from './BuildCard';
import { BuildFrame } from './BuildFrame';
import { failureLine } from './buildJob';
import { StopBuild } from './StopBuild';

const COPY = {
  en: {
    building: 'Writing code',
    kind: 'App',
    updated: 'Updated',
    untitled: 'Mini-app',
  },
  'zh-CN': {
    building: '正在编写代码',
    kind: '应用',
    updated: '已更新',
    untitled: '小应用',
  },
  'zh-TW': {
    building: '正在編寫程式碼',
    kind: '應用',
    updated: '已更新',
    untitled: '小應用',
  },
};

async function openBuiltApp(id: string, knownUrl: string, title: string) {
  const url = knownUrl || (await api.getMyApp(id)).app_url;
  if (!url) throw new Error('The app has no page');
  openApp({ url, title, id });
}

export function AppBuild({ data, job, isLink }: BuildViewProps) {
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  const toast = useToast();
  const { phase, appUrl } = job;
  const running = phase === 'running';
  const appId = data.appId ?? '';
  const icon = useWorkIcon('app', phase === 'done' ? appId : '');
  const title = job.title || copy.untitled;
  const line = {
    running: copy.building,
    cancelled: t('fileCard.stopped'),
    failed: failureLine(job),
    done: [copy.kind, appSite(appUrl) || (isChangeByChat(data) && copy.updated)].filter(Boolean).join(' · '),
  }[phase];
  const openable = isLink || appUrl !== '' || appId !== '';
  return (
    <BuildFrame
      data={data}
      job={job}
      isLink={isLink}
      title={title}
      line={line}
      openable={openable}
      tile={<WorkTile icon={icon} glyph="browsers-outline" />}
      hasArrow={openable}
      onOpen={() => void openBuiltApp(appId, appUrl, title).catch(toast.error)}
    >
      {running && <StopBuild data={data} />}
    </BuildFrame>
  );
}
