import { useTranslation } from '@/i18n/translation';
import { PreviewFailure, PreviewPending, PreviewUnsupported } from '@/viewer/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewBar } from './PreviewBar';
import { TextReader } from './TextReader';
import { useDocumentWords } from './useDocumentWords';

type PreviewTextFallbackProps = Pick<
  ViewerPage,
  'uri' | 'name' | 'attempt' | 'onOpen' | 'onRetry' | 'onGone'
> & {
  /** The file is a text of an unknown kind: it is shown as it was written. */
  asWritten?: boolean;
};

/** The last resort for a document that can't be shown as one: its words. */
export function PreviewTextFallback({ asWritten = false, ...file }: PreviewTextFallbackProps) {
  const { name, onOpen, onRetry } = file;
  const { t } = useTranslation();
  const reading = useDocumentWords(file);
  if (reading.status === 'open') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'failed') return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  if (!reading.content.trim()) {
    // Of a known kind only this one file can't be shown: it is damaged.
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
