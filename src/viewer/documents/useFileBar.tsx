import { useState } from 'react';
import { shareMime } from '@/files/saving/generatedFiles';
import { createFileIntake, type FilePart, type GivenFile } from '@/files/saving/givenFiles';
import { useTranslation } from '@/i18n/translation';
import { safeFileName } from '@/platform/files/fileNames';
import { shareContentAs } from '@/platform/files/shareFile';
import { useToast } from '@/ui/toast/ToastProvider';
import { PageBar } from '../PageBar';

/** What a document would download is saved once somebody has seen its name. */
export function useFileBar() {
  const { t } = useTranslation();
  const toast = useToast();
  const [takePart] = useState(createFileIntake);
  const [file, setFile] = useState<GivenFile | null>(null);
  const fail = () => toast.error(t('common.saveFailed'));
  const close = () => setFile(null);
  const save = ({ name, base64 }: GivenFile) => {
    close();
    if (base64 === null) fail();
    else shareContentAs(base64, name, shareMime(name)).catch(fail);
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
