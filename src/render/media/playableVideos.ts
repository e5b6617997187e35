export const PLAYABLE_VIDEO_EXTENSIONS: readonly string[] = ['mp4', 'm4v', 'mov', 'webm'];
