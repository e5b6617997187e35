import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useWorkIcon } from '@/files/icons/workIcons';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { asHref } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { useToast } from '@/ui/toast/ToastProvider';
import { appSite } from '../appSite';
import { CardFrame } from '../CardFrame';
import { CardRow } from '../CardRow';
import { openApp } from '../openApp';
import { WorkTile } from '../WorkTile';
import { BuildActivity } from './BuildActivity';
import type { BuildLook } from './BuildCard';
import { isChangeByChat } from './buildJob';
import { StopBuild } from './StopBuild';

const COPY = {
  en: { building: 'Writing code', kind: 'App', updated: 'Updated', untitled: 'Mini-app' },
  'zh-CN': { building: '正在编写代码', kind: '应用', updated: '已更新', untitled: '小应用' },
  'zh-TW': { building: '正在編寫程式碼', kind: '應用', updated: '已更新', untitled: '小應用' },
};

async function openBuiltApp(id: string, known: string, title: string) {
  const url = known || (await api.getMyApp(id)).app_url;
  if (!url) throw new Error('The app has no page');
  openApp({ url, title, id });
}

export function AppBuild({ data, job, isLink }: BuildLook) {
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  const toast = useToast();
  const { phase, appUrl, steps } = job;
  const running = phase === 'running';
  const appId = data.appId ?? '';
  const icon = useWorkIcon(phase === 'done' ? 'app' : '', appId);
  const title = job.title || copy.untitled;
  const line = {
    running: copy.building,
    cancelled: t('fileCard.stopped'),
    failed: t('fileCard.notCreated'),
    done: [copy.kind, isChangeByChat(data) ? copy.updated : appSite(appUrl)].filter(Boolean).join(' · '),
  }[phase];
  const openable = !running && (isLink || appUrl !== '' || appId !== '');
  const open = () => {
    if (isLink) {
      router.push(asHref({ pathname: '/chat/[id]', params: { id: data.conversationId ?? '' } }));
    } else openBuiltApp(appId, appUrl, title).catch(toast.error);
  };
  return (
    <CardFrame>
      <View style={styles.row}>
        <Touchable
          disabled={!openable}
          onPress={open}
          accessibilityLabel={`${title}, ${line}`}
          style={styles.main}
        >
          <CardRow
            leading={<WorkTile icon={icon} glyph="browsers-outline" />}
            title={title}
            line={line}
            busy={running}
            trailing={openable ? undefined : false}
          />
        </Touchable>
        {running && <StopBuild data={data} />}
      </View>
      <BuildActivity steps={steps} live={running} />
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  main: { flex: 1, minWidth: 0 },
});
