import { useTranslation } from '@/i18n/translation';
import { PreviewFailure, PreviewPending, PreviewUnsupported } from '@/viewer/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewBar } from './PreviewBar';
import { TextReader } from './TextReader';
import { useDocumentText } from './useDocumentText';

type PreviewTextFallbackProps = Pick<
  ViewerPage,
  'uri' | 'name' | 'attempt' | 'onOpen' | 'onRetry' | 'onGone'
> & {
  /** True for files of unknown type, whose text is shown unchanged. */
  asWritten?: boolean;
};

export function PreviewTextFallback({ asWritten = false, ...file }: PreviewTextFallbackProps) {
  const { name, onOpen, onRetry } = file;
  const { t } = useTranslation();
  const reading = useDocumentText(file);
  if (reading.status === 'loading') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'failed') return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  if (!reading.content.trim()) {
    // Files of a known type usually contain text, so this one is probably damaged.
    if (!asWritten) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
    return <PreviewUnsupported name={name} onOpen={onOpen} />;
  }
  return (
    <>
      <TextReader
        text={asWritten ? reading.content : reading.content.trim()}
        markdown={!asWritten}
        name={name}
      />
      {onOpen && <PreviewBar text={t('files.textOnlyPreview')} onOpen={onOpen} />}
    </>
  );
}
