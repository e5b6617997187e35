/** Extensions of the videos that the app can play. */
export const PLAYABLE_VIDEOS: readonly string[] = ['mp4', 'm4v', 'mov', 'webm'];
