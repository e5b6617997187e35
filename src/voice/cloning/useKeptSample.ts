import { useKeptFile } from '@/composer/drafts/useKeptFile';
import { datedFolder } from '@/platform/files/datedFolders';
import { addressIn, nameOf } from '@/platform/files/fileAddress';
import { copyFile } from '@/platform/files/fileSystem';
import { PICKED_COPIES } from '@/platform/files/pickedCopies';

/** `seconds` is 0 for a file that the user has picked, whose length isn't known. */
export type VoiceSample = { uri: string; seconds: number };

export function useKeptSample(name: string) {
  const [file, storeFile] = useKeptFile(name);

  async function setSample(sample: VoiceSample | null) {
    if (!sample) return storeFile(null);
    // Browsers delete recordings when the page is closed.
    const copy = addressIn(datedFolder(PICKED_COPIES), nameOf(sample.uri));
    const uri = await copyFile(sample.uri, copy).then(
      () => copy,
      () => sample.uri,
    );
    storeFile({
      uri,
      name: nameOf(uri),
      mime: '',
      isImage: false,
      isAudio: true,
      durationSec: sample.seconds,
    });
  }
  return [file && { uri: file.uri, seconds: file.durationSec ?? 0 }, setSample] as const;
}
