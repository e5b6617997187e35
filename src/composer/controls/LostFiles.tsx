import type { Draft } from '@/composer/drafts/draft';
import { shownFileName } from '@/files/shownFileName';
import { useCopy } from '@/i18n/useCopy';
import { LineAboveInput } from './LineAboveInput';
import { LOST_FILES_COPY } from './lostFilesCopy';

type LostFilesProps = {
  names: Draft['lostFiles'];
  changeDraft: (change: Pick<Draft, 'lostFiles'>) => void;
};

/** Says which files of a draft the phone has deleted. */
export function LostFiles({ names, changeDraft }: LostFilesProps) {
  const copy = useCopy(LOST_FILES_COPY);
  if (!names.length) return null;
  return (
    <LineAboveInput
      icon="alert-circle-outline"
      text={copy.lost(names.map(shownFileName).join(', '))}
      onCancel={() => changeDraft({ lostFiles: [] })}
    />
  );
}
