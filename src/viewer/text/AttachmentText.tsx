import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { useReading } from '../fileReads';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewBar } from './PreviewBar';
import { PreviewTextFallback } from './PreviewTextFallback';
import { cutText, readPreviewText } from './readPreviewText';
import { TextReader } from './TextReader';

type AttachmentTextProps = Pick<
  ViewerPage,
  'uri' | 'text' | 'kind' | 'name' | 'attempt' | 'onOpen' | 'onRetry' | 'onGone'
>;

/** A text or markdown file. */
export function AttachmentText(props: AttachmentTextProps) {
  const { uri, text, kind, name, attempt, onOpen, onGone } = props;
  const { t } = useTranslation();
  const reading = useReading(
    async () => (text === undefined ? readPreviewText(uri, attempt) : cutText(text)),
    onGone,
  );
  if (reading.status === 'loading') return <LateSpinner after={300} />;
  if (reading.status === 'failed') return <PreviewTextFallback {...props} />;
  const { content } = reading;
  return (
    <>
      <TextReader text={content.text} markdown={kind === 'markdown'} name={name} />
      {content.truncated && <PreviewBar text={t('files.textPreviewLimit')} onOpen={onOpen} />}
    </>
  );
}
