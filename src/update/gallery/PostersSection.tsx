import { useState } from 'react';
import { PillButton } from '@/ui/controls/PillButton';
import { OpenSheetButton } from '@/ui/gallery/OpenSheetButton';
import { Sample } from '@/ui/gallery/Sample';
import { StableModal } from '@/ui/sheets/StableModal';
import { ActionPill } from '../buttons/ActionPill';
import { AppMark } from '../buttons/AppMark';
import { UpdateScreen, type UpdateScreenProps } from '../poster/UpdateScreen';

const NOTES = [
  'Replies arrive faster on slow connections',
  'Files of a project can be sorted by hand, and long names wrap instead of being cut',
  'Fixes a crash on some tablets',
];

const POSTERS: readonly UpdateScreenProps[] = [
  {
    mode: 'download',
    title: 'Download',
    caption: 'Please stay online while updating',
    readProgress: () => (Date.now() / 10_000) % 1,
    link: { label: 'Open now, update next time' },
  },
  { mode: 'install', title: 'Installation', caption: 'Unsent text and this page will be kept' },
  {
    mode: 'required',
    title: 'Update to keep using it',
    body: 'This version no longer works.',
    primary: { label: 'Downloading… 42%', progress: 0.42 },
    footnote: 'The download did not finish.',
  },
  { mode: 'store', title: 'Version 2.4.0 is available', notes: NOTES, primary: { label: 'Update now' } },
];

export function PostersSection() {
  const [isFadingOut, setFadingOut] = useState(false);
  return (
    <>
      <Sample title="Posters" row>
        {POSTERS.map((poster) => (
          <OpenSheetButton key={poster.mode} label={poster.title}>
            {({ visible, onClose }) => (
              <StableModal visible={visible} animationType="fade" onRequestClose={onClose}>
                {visible && (
                  <UpdateScreen
                    {...poster}
                    isFadingOut={isFadingOut}
                    secondary={{ label: 'Not now', onPress: onClose }}
                    close={{ label: 'Close', onPress: onClose }}
                  />
                )}
              </StableModal>
            )}
          </OpenSheetButton>
        ))}
        <PillButton label="Fade out" primary={isFadingOut} onPress={() => setFadingOut(!isFadingOut)} />
      </Sample>
      <Sample title="App icon" row>
        <AppMark size={32} />
        <AppMark size={72} />
      </Sample>
      <Sample title="Pills">
        <ActionPill label="Got it" onPress={() => {}} />
        <ActionPill label="Later" secondary onPress={() => {}} />
        <ActionPill label="Downloading… 42%" progress={0.42} />
      </Sample>
    </>
  );
}
