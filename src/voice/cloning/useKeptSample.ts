import { useRef, useState } from 'react';
import { useKeptFile } from '@/composer/drafts/useKeptFile';
import { ignoreFailure } from '@/lib/faults';
import { datedFolder } from '@/platform/files/datedFolders';
import { addressIn, nameOf } from '@/platform/files/fileAddress';
import { copyFile } from '@/platform/files/fileSystem';
import { PICKED_COPIES } from '@/platform/files/pickedCopies';

export type VoiceSample = { uri: string; seconds: number };

export function useKeptSample(name: string) {
  const [kept, keep] = useKeptFile(name);
  const [fresh, setFresh] = useState<VoiceSample | null>(null);
  const newest = useRef<VoiceSample | null>(null);

  async function copy(sample: VoiceSample) {
    // Browsers delete recordings when the page is closed.
    const uri = addressIn(datedFolder(PICKED_COPIES), nameOf(sample.uri));
    await copyFile(sample.uri, uri);
    if (newest.current !== sample) return;
    keep({ uri, name: nameOf(uri), mime: '', isImage: false, isAudio: true, durationSec: sample.seconds });
  }
  const change = (sample: VoiceSample | null) => {
    newest.current = sample;
    setFresh(sample);
    if (sample) copy(sample).catch(ignoreFailure);
    else keep(null);
  };
  return [fresh ?? (kept && { uri: kept.uri, seconds: kept.durationSec ?? 0 }), change] as const;
}
