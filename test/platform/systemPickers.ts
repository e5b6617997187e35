import type * as Device from '@/platform/systemPickers';

export type { PickedPhoto } from '@/platform/systemPickers';

/** What the user does next in the system's pickers. */
export const userOfPickers = { givesAccess: true, picks: null as Device.PickedPhoto | null };

export const askForPhotos: typeof Device.askForPhotos = async () => userOfPickers.givesAccess;
export const pickSquarePhoto: typeof Device.pickSquarePhoto = async () => userOfPickers.picks;
