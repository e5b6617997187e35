import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { PreviewNotice, PreviewPending } from '@/viewer/PreviewNotice';
import { useFileReading } from '../fileReading';
import type { ViewerPage } from '../screen/ViewerContent';
import { VIEWER_COPY } from '../viewerCopy';
import { PreviewBar } from './PreviewBar';
import { PreviewTextFallback } from './PreviewTextFallback';
import { readPreviewText, type TextPreview, textPreview } from './readPreviewText';
import { TextReader } from './TextReader';

type AttachmentTextProps = Pick<
  ViewerPage,
  'uri' | 'text' | 'kind' | 'name' | 'attempt' | 'onOpen' | 'onRetry' | 'onGone'
>;

export const AttachmentText = (props: AttachmentTextProps) =>
  props.text === undefined ? (
    <FileText {...props} />
  ) : (
    <TextPage {...props} content={textPreview(props.text)} />
  );

function FileText(props: AttachmentTextProps) {
  const { uri, attempt, onRetry, onOpen } = props;
  const reading = useFileReading('text', props, () => readPreviewText(uri, attempt));
  if (reading.status === 'loading') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'failed') return <PreviewTextFallback {...props} />;
  return <TextPage {...props} content={reading.content} />;
}

function TextPage({ kind, name, onOpen, content }: AttachmentTextProps & { content: TextPreview }) {
  const { t } = useTranslation();
  const copy = useCopy(VIEWER_COPY);
  if (!content.text.trim()) return <PreviewNotice name={name} message={copy.noText} onOpen={onOpen} />;
  return (
    <>
      <TextReader text={content.text} markdown={kind === 'markdown'} name={name} />
      {content.truncated && <PreviewBar text={t('files.textPreviewLimit')} onOpen={onOpen} />}
    </>
  );
}
