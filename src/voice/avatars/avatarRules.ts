import { resolveVoice, type VoiceCallVoices } from '../voices/voiceList';
import { isGettingBackground, type VideoAvatar, type VideoAvatars } from './videoAvatars';
import type { VideoCopy } from './videoCopy';

export const isPhoto = ({ id }: VideoAvatar): boolean => id.startsWith('photo:');
export const isReady = ({ status }: VideoAvatar): boolean => status === 'ready';

export const avatarInUse = ({ presets, photos, selected }: VideoAvatars): VideoAvatar | undefined =>
  [...presets, ...photos].find(({ id }) => id === selected) ?? presets[0];

/** Avatars made from photos speak with the user's call voice unless they have one of their own. */
export const voiceIdOf = (avatar: VideoAvatar, voices: VoiceCallVoices | undefined): string =>
  avatar.voice || (isPhoto(avatar) ? resolveVoice(voices) : avatar.default_voice) || '';

export function voiceName(avatar: VideoAvatar, voices: VoiceCallVoices | undefined, copy: VideoCopy): string {
  const voice = voiceIdOf(avatar, voices);
  const known = [...(voices?.voices ?? []), ...(voices?.clones ?? [])].find(({ id }) => id === voice);
  return avatar.voice_name || known?.name || copy.voiceDefault;
}

export function statusText(avatar: VideoAvatar, copy: VideoCopy): string | null {
  if (isGettingBackground(avatar)) return copy.makingBackground;
  if (avatar.status === 'processing') return copy.making;
  return avatar.status === 'failed' ? copy.failed : null;
}

/** Between tiles, in points. */
export const TILE_GAP = 10;
const WIDE_GRID = 520;

/** Larger fonts get wider tiles, because avatars with the same face differ only by their names. */
export function tileWidth(gridWidth: number, fontFactor: number): number {
  const usualColumns = gridWidth >= WIDE_GRID ? 4 : 3;
  const columns = Math.min(usualColumns, Math.max(1, Math.round(usualColumns / fontFactor)));
  return Math.floor((gridWidth - TILE_GAP * (columns - 1)) / columns);
}

/**
 * A photo that is being uploaded may already be in the list. It is left out, because a placeholder is drawn
 * for it.
 */
export function shownPhotos(photos: readonly VideoAvatar[], uploadCount: number): readonly VideoAvatar[] {
  const processing = photos.filter(({ status }) => status === 'processing');
  const hidden = uploadCount > 0 ? processing.slice(-uploadCount) : [];
  return photos.filter((photo) => !hidden.includes(photo));
}
