import { Image, type ImageContentFit, type ImageLoadEventData, type ImageProps } from 'expo-image';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { isIncognitoFile } from '@/cache/incognitoChats';
import {
  cacheChatImage,
  cachedChatImageUri,
  forgetChatImage,
  resolveCachedChatImageUri,
} from '@/cache/media/chatImages';
import { notePictureDownload } from '@/cache/media/pictureDownloads';
import { cachedPictureUri } from '@/platform/pictures/pictureCache';
import { useDisplayUri } from '@/platform/pictures/useDisplayUri';
import { pictureAccess } from '@/ui/images/pictureAccess';
import { useImageRetry } from '@/ui/images/useImageRetry';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CachedChatImageProps = Omit<ImageProps, 'source' | 'contentFit' | 'cachePolicy'> & {
  uri: string | null | undefined;
  resizeMode?: ImageContentFit;
  onCacheReady?: (localUri: string) => void;
};

const isRemote = (address: string) => /^https?:\/\//i.test(address);

export const CachedChatImage = ({ uri, ...props }: CachedChatImageProps) => (
  <RetriedPicture key={uri} uri={uri ?? ''} {...props} />
);

function RetriedPicture({ onError, ...props }: CachedChatImageProps & { uri: string }) {
  const { attempt, noteFailure } = useImageRetry();
  const failed: typeof onError = (event) => {
    noteFailure();
    onError?.(event);
  };
  return <Picture key={attempt} {...props} onError={failed} />;
}

function Picture({
  uri,
  style,
  resizeMode = 'cover',
  onLoad,
  onError,
  onCacheReady,
  ...props
}: CachedChatImageProps & { uri: string }) {
  const { colors } = useTheme();
  const remote = isRemote(uri);
  const [shown, setShown] = useState(() => (remote ? cachedChatImageUri(uri) : uri) || null);
  const mounted = useRef(true);
  const tries = useRef({ copy: remote, reload: remote });
  const endFetch = useRef(() => {});

  const local = useDisplayUri(shown ?? '');
  const source = shown && isRemote(shown) ? pictureAccess().sourceOf(shown) : { uri: local ?? '' };

  const show = (address: string) => {
    if (mounted.current) setShown(address);
  };
  const tellCopy = useEffectEvent((copy: string) => {
    if (mounted.current) onCacheReady?.(copy);
  });

  useEffect(() => {
    mounted.current = true;
    if (!remote) return;
    const known = cachedChatImageUri(uri);
    if (known) tellCopy(known);
    else {
      endFetch.current = notePictureDownload(uri);
      void resolveCachedChatImageUri(uri).then((copy) => {
        if (!mounted.current) return;
        setShown(copy ?? uri);
        if (!copy) return;
        endFetch.current();
        tellCopy(copy);
      });
    }
    return () => {
      mounted.current = false;
      endFetch.current();
    };
  }, [uri, remote]);

  const keep = async (address: string) => {
    // The view has already downloaded the picture: its file is copied instead of downloading it again.
    const file = await cachedPictureUri(address);
    const copy = cacheChatImage(uri, file);
    endFetch.current();
    tellCopy(await copy);
  };
  const loaded = (event: ImageLoadEventData) => {
    if (shown && remote && isRemote(shown)) keep(source.uri).catch(() => {});
    onLoad?.(event);
  };
  const failed: typeof onError = async (event) => {
    const { current } = tries;
    // Removes the broken image, for which browsers draw an icon of their own.
    setShown(null);
    const mayHaveCopy = current.copy;
    current.copy = false;
    if (remote && shown && !isRemote(shown)) {
      await forgetChatImage(uri);
      if (mayHaveCopy) return show(uri);
    } else if (mayHaveCopy) {
      // The search for a local copy may take longer than the failed download. Offline, that copy is the only
      // picture.
      const copy = await resolveCachedChatImageUri(uri);
      if (copy) return show(copy);
    }
    if (current.reload) {
      current.reload = false;
      return show(`${uri}${uri.includes('?') ? '&' : '?'}_r=${Date.now()}`);
    }
    endFetch.current();
    if (shown) pictureAccess().noteFailure({ uri: shown });
    if (mounted.current) onError?.(event);
  };

  const look = [{ backgroundColor: colors.surfaceAlt }, style];
  if (!source.uri) return <View style={look} />;
  return (
    <Image
      accessibilityLabel=""
      {...props}
      source={source}
      cachePolicy={isIncognitoFile(uri) ? 'memory' : 'memory-disk'}
      contentFit={resizeMode}
      onLoad={loaded}
      onError={failed}
      style={look}
    />
  );
}
