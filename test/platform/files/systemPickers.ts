import type * as Device from '@/platform/files/systemPickers';

export type {
  MediaChoice,
  PickedDocument,
  PickedMedia,
  PickerAccess,
  PickerSource,
} from '@/platform/files/systemPickers';

/** What the user does next in the system's dialogs and pickers. */
export const userOfPickers = {
  access: { granted: true, canAsk: true } as Device.PickerAccess,
  agrees: true,
  picks: [] as (Partial<Device.PickedMedia> & { uri: string })[],
  opened: [] as unknown[],
};

const picked = () =>
  userOfPickers.picks.map((one) => ({
    name: null,
    mimeType: null,
    size: null,
    isVideo: false,
    durationMs: null,
    libraryId: null,
    ...one,
  }));

function open(picker: unknown) {
  userOfPickers.opened.push(picker);
  return picked();
}

export const readAccess: typeof Device.readAccess = async () => userOfPickers.access;
export const askForAccess: typeof Device.askForAccess = async () => userOfPickers.agrees;
export const pickMedia: typeof Device.pickMedia = async (choice) => open(choice);
export const takePhoto: typeof Device.takePhoto = async () => open('camera')[0] ?? null;
export const pickAnyFiles: typeof Device.pickAnyFiles = async () => open('files');
export const interruptedPick: typeof Device.interruptedPick = async () => picked();
