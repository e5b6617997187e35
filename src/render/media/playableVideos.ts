export const PLAYABLE_VIDEOS: readonly string[] = ['mp4', 'm4v', 'mov', 'webm'];
