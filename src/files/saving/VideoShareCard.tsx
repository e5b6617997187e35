import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { type ConfirmAction, ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import type { PictureSize } from './albumPlan';
import { isTooLarge, type PhoneCopy, type VideoShare, type VideoShareState } from './videoShare';

const COPY = {
  en: {
    title: "This video can't go into Photos",
    size: '{size} is larger than Photos supports. You can save the original to Files.',
    other: "Photos doesn't support this video's format or size. You can save the original to Files.",
    files: 'Save to Files',
    waitTitle: 'Phone version still converting',
    wait: 'Save to Photos again in a moment. You can save the original to Files now.',
    copySize: 'The original ({source}) is larger than Photos supports, so Photos has a {size} phone version.',
    copyFormat: "Photos doesn't support the original's format, so it has a converted phone version.",
    original: 'Save original to Files',
    ok: 'OK',
    shareCopy: 'Photos has the phone version. Tap More to send the original.',
  },
  'zh-CN': {
    title: '这个视频无法存入相册',
    size: '{size} 超出了相册支持的尺寸。可以把原视频保存到“文件”。',
    other: '相册不支持这个视频的格式或尺寸。可以把原视频保存到“文件”。',
    files: '保存到“文件”',
    waitTitle: '手机版还在转换',
    wait: '稍后再保存到相册。现在可以先把原视频保存到“文件”。',
    copySize: '原视频（{source}）超出了相册支持的尺寸，相册里存的是 {size} 的手机版。',
    copyFormat: '相册不支持原视频的格式，相册里存的是转换后的手机版。',
    original: '把原视频保存到“文件”',
    ok: '好',
    shareCopy: '相册里存的是手机版。点“更多”可以发送原视频。',
  },
  'zh-TW': {
    title: '這個影片無法存入相簿',
    size: '{size} 超出了相簿支援的尺寸。可以把原影片儲存到「檔案」。',
    other: '相簿不支援這個影片的格式或尺寸。可以把原影片儲存到「檔案」。',
    files: '儲存到「檔案」',
    waitTitle: '手機版還在轉換',
    wait: '稍後再儲存到相簿。現在可以先把原影片儲存到「檔案」。',
    copySize: '原影片（{source}）超出了相簿支援的尺寸，相簿裡存的是 {size} 的手機版。',
    copyFormat: '相簿不支援原影片的格式，相簿裡存的是轉換後的手機版。',
    original: '把原影片儲存到「檔案」',
    ok: '好',
    shareCopy: '相簿裡存的是手機版。點「更多」可以傳送原影片。',
  },
};

const sizeText = ({ width, height }: PictureSize) => `${width}×${height}`;

/** Never shows 100%, because the file still has to be passed to the other app. */
const percent = (fraction: number | null) => `${Math.min(99, Math.round((fraction ?? 0) * 100))}%`;

function copyNote({ size, source }: PhoneCopy, texts: typeof COPY.en): string {
  if (!size || !source || !isTooLarge(source)) return texts.copyFormat;
  return texts.copySize.replace('{source}', sizeText(source)).replace('{size}', sizeText(size));
}

export function VideoShareCard({ share }: { share: VideoShare }) {
  const state = share.state.use();
  return state && <Card state={state} share={share} />;
}

function Card({ state, share }: { state: VideoShareState; share: VideoShare }) {
  const { t } = useTranslation();
  const texts = useCopy(COPY);
  const shareAsFile = () => void share.shareAsFile();
  const card = (title: string, actions: ConfirmAction[], message?: string) => (
    <ConfirmSheet visible title={title} message={message} actions={actions} onClose={share.close} />
  );
  const cancel = { label: t('menu.cancel'), onPress: share.close };
  const disabled = state.card === 'saving';
  const apps: ConfirmAction[] = [
    { label: t('common.more'), onPress: shareAsFile, disabled },
    { label: t('share.openWeChat'), onPress: share.openWeChat, primary: true, disabled },
  ];
  switch (state.card) {
    case 'saving': {
      const downloading = state.progress && t('chat.videoDownloading', { progress: percent(state.progress) });
      return card(state.label || downloading || t('common.saving'), apps);
    }
    case 'saved':
      return card(t('share.videoSaved'), apps, state.copy ? texts.shareCopy : undefined);
    case 'refused': {
      const { converting, tooLarge } = state;
      const why = tooLarge ? texts.size.replace('{size}', sizeText(tooLarge)) : texts.other;
      return card(
        converting ? texts.waitTitle : texts.title,
        [cancel, { label: texts.files, onPress: shareAsFile, primary: true }],
        converting ? texts.wait : why,
      );
    }
    case 'copied':
      return card(
        t('chat.savedToPhotos'),
        [
          { label: texts.original, onPress: shareAsFile },
          { label: texts.ok, onPress: share.close, primary: true },
        ],
        copyNote(state.copy, texts),
      );
    case 'original':
      return card(t('chat.videoDownloading', { progress: percent(state.progress) }), [cancel]);
  }
}
