import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { VideoAvatars as AvatarsAnswer, VideoAvatar } from '@/api/endpoints/voice/voiceCalls';
import { queryClient } from '@/cache/queryClient';
import { retryInterval } from '@/cache/queryRetries';
import type { UiLanguage } from '@/i18n/languages';
import { voiceCallLang } from '../voiceLanguage';

export type { VideoAvatar } from '@/api/endpoints/voice/voiceCalls';

export type VideoAvatars = {
  selected: string;
  presets: readonly VideoAvatar[];
  photos: readonly VideoAvatar[];
  photo_limit: number;
};

export const AVATAR_MAX_BYTES = 25 * 1024 * 1024;
const DEFAULT_LIMIT = 5;
const FRESH_MS = 30_000;
const POLL_MS = 4000;

/** The server is generating a new background for the avatar. */
export const isGettingBackground = ({ stage }: VideoAvatar): boolean => stage === 'background';
export const isBeingMade = (avatar: VideoAvatar): boolean =>
  avatar.status === 'processing' || isGettingBackground(avatar);

const toAvatars = ({ selected, presets, photos, photo_limit }: AvatarsAnswer): VideoAvatars => ({
  selected: selected ?? '',
  presets: presets ?? [],
  photos: photos ?? [],
  photo_limit: photo_limit || DEFAULT_LIMIT,
});

/** Without a language, the key matches the lists in all languages. */
export const videoAvatarsKey = (userId: string, language?: UiLanguage) =>
  language
    ? (['video-avatars', userId, voiceCallLang(language)] as const)
    : (['video-avatars', userId] as const);

export const useVideoAvatars = (userId: string, language: UiLanguage, enabled = true) =>
  useQuery({
    queryKey: videoAvatarsKey(userId, language),
    queryFn: async ({ signal }) => toAvatars(await api.videoAvatars(voiceCallLang(language), { signal })),
    enabled: enabled && userId !== '',
    staleTime: FRESH_MS,
    refetchInterval: (query) => (query.state.data?.photos.some(isBeingMade) ? POLL_MS : retryInterval(query)),
  });

export const refreshVideoAvatars = (userId: string): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: videoAvatarsKey(userId) });

export function patchPhotoAvatar(userId: string, avatar: VideoAvatar) {
  queryClient.setQueriesData<VideoAvatars>(
    { queryKey: videoAvatarsKey(userId) },
    (list) =>
      list && {
        ...list,
        photos: list.photos.map((one) => (one.id === avatar.id ? { ...one, ...avatar } : one)),
      },
  );
}
