import { useState } from 'react';
import { api } from '@/api/api';
import { useCopy } from '@/i18n/useCopy';
import { type BuildBody, isFileBuild } from '@/render/markup/cardTags';
import { useToast } from '@/ui/notices/useToast';
import { CardButton } from '../CardButton';

const COPY = { en: { stop: 'Stop' }, 'zh-CN': { stop: '停止' }, 'zh-TW': { stop: '停止' } };

/** Stays disabled after a successful request: the button disappears once a poll reports the job as stopped. */
export function StopBuild({ data }: { data: BuildBody }) {
  const copy = useCopy(COPY);
  const toast = useToast();
  const [stopping, setStopping] = useState(false);
  const stop = () => {
    setStopping(true);
    const cancel = isFileBuild(data) ? api.cancelFileBuild : api.cancelAppBuild;
    cancel(data.jobId).catch((error) => {
      setStopping(false);
      toast.error(error);
    });
  };
  return <CardButton icon="stop" label={copy.stop} disabled={stopping} onPress={stop} />;
}
