import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { type ConfirmAction, ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import type { PictureSize } from './albumPlan';
import { isTooLarge, type PhoneCopy, type VideoShare, type VideoShareState } from './videoShare';
import { VIDEO_SHARE_COPY } from './videoShareCopy';

const sizeText = ({ width, height }: PictureSize) => `${width}×${height}`;

/** Never shows 100%, because the file still has to be passed to the other app. */
const percent = (fraction: number | null) => `${Math.min(99, Math.round((fraction ?? 0) * 100))}%`;

function copyNote({ size, source }: PhoneCopy, texts: typeof VIDEO_SHARE_COPY.en): string {
  if (!size || !source || !isTooLarge(source)) return texts.copyFormat;
  return texts.copySize.replace('{source}', sizeText(source)).replace('{size}', sizeText(size));
}

export function VideoShareCard({ share }: { share: VideoShare }) {
  const state = share.state.use();
  return state && <Card state={state} share={share} />;
}

function Card({ state, share }: { state: VideoShareState; share: VideoShare }) {
  const { t } = useTranslation();
  const texts = useCopy(VIDEO_SHARE_COPY);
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
