import { useKeptFile } from '@/composer/drafts/useKeptFile';
import { datedFolder } from '@/platform/files/datedFolders';
import { addressIn, nameOf } from '@/platform/files/fileAddress';
import { copyFile } from '@/platform/files/fileSystem';
import { PICKED_COPIES } from '@/platform/files/pickedCopies';

export type VoiceSample = { uri: string; seconds: number };

export function useKeptSample(name: string) {
  const [kept, keep] = useKeptFile(name);

  async function change(sample: VoiceSample | null) {
    if (!sample) return keep(null);
    // Browsers delete recordings when the page is closed.
    const copy = addressIn(datedFolder(PICKED_COPIES), nameOf(sample.uri));
    const uri = await copyFile(sample.uri, copy).then(
      () => copy,
      () => sample.uri,
    );
    keep({ uri, name: nameOf(uri), mime: '', isImage: false, isAudio: true, durationSec: sample.seconds });
  }
  return [kept && { uri: kept.uri, seconds: kept.durationSec ?? 0 }, change] as const;
}
