import { useState } from 'react';
import { createFileIntake, type FilePart, type GivenFile } from '@/files/saving/givenFiles';
import { saveGivenFile } from '@/files/saving/saveGivenFile';
import { useTranslation } from '@/i18n/translation';
import { safeFileName } from '@/platform/files/fileNames';
import { useToast } from '@/ui/toast/ToastProvider';
import { PageBar } from '../PageBar';

/** What a document would download is saved once somebody has seen its name. */
export function useFileBar(onSaved: () => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const [takePart] = useState(createFileIntake);
  const [file, setFile] = useState<GivenFile | null>(null);
  const close = () => setFile(null);
  const save = (wanted: GivenFile) => {
    close();
    saveGivenFile(wanted, null).then(onSaved, () => toast.error(t('common.saveFailed')));
  };
  return {
    take(part: FilePart) {
      const whole = takePart(part, false);
      if (whole) setFile(whole);
    },
    bar: file && (
      <PageBar
        text={`${t('common.save')} · ${safeFileName(file.name)}`}
        onPress={() => save(file)}
        onClose={close}
      />
    ),
  };
}
