import { useEffect } from 'react';
import { type FileRecorder, useFileRecorder } from '@/platform/sound/audioRecorder';

/** Records files for phones that give no live sound. Shows nothing; `onRecorder` is to stay the same. */
export function LibraryVoiceRecorderBridge({
  onRecorder,
}: {
  onRecorder: (recorder: FileRecorder | null) => void;
}) {
  const recorder = useFileRecorder();
  useEffect(() => {
    onRecorder(recorder);
    return () => onRecorder(null);
  }, [onRecorder, recorder]);
  return null;
}
