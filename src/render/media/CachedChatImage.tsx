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
  /** Called when a copy is on this device. */
  onCacheReady?: (localUri: string) => void;
};

const isRemote = (address: string) => /^https?:\/\//i.test(address);

/**
 * A picture that is stored on this device once it has loaded. After a failure, a local copy is tried, then the
 * server once more. `useImageRetry` repeats all of this later.
 */
export const CachedChatImage = ({ uri, ...props }: CachedChatImageProps) => (
  <RetriedPicture key={uri} uri={uri ?? ''} {...props} />
);

function RetriedPicture({ onError, ...props }: CachedChatImageProps & { uri: string }) {
  const { attempt, noteFailure } = useImageRetry();
  const handleError: typeof onError = (event) => {
    noteFailure();
    onError?.(event);
  };
  return <Picture key={attempt} {...props} onError={handleError} />;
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
  const [shownUri, setShownUri] = useState(() => (remote ? cachedChatImageUri(uri) : uri) || null);
  const isMounted = useRef(true);
  /** What is left to try after a failure: the server instead of the local copy or vice versa, then a reload. */
  const untried = useRef({ otherSource: remote, reload: remote });
  const endDownload = useRef(() => {});

  const local = useDisplayUri(shownUri ?? '');
  const source = shownUri && isRemote(shownUri) ? pictureAccess().sourceOf(shownUri) : { uri: local ?? '' };

  const show = (address: string) => {
    if (isMounted.current) setShownUri(address);
  };
  const reportLocalCopy = useEffectEvent((copy: string) => {
    if (isMounted.current) onCacheReady?.(copy);
  });

  useEffect(() => {
    isMounted.current = true;
    if (!remote) return;
    const known = cachedChatImageUri(uri);
    if (known) reportLocalCopy(known);
    else {
      endDownload.current = notePictureDownload(uri);
      void resolveCachedChatImageUri(uri).then((copy) => {
        if (!isMounted.current) return;
        setShownUri(copy ?? uri);
        if (!copy) return;
        endDownload.current();
        reportLocalCopy(copy);
      });
    }
    return () => {
      isMounted.current = false;
      endDownload.current();
    };
  }, [uri, remote]);

  const storeCopy = async (address: string) => {
    // The view has already downloaded the picture: its file is copied instead of downloading it again.
    const file = await cachedPictureUri(address);
    const copy = cacheChatImage(uri, file);
    endDownload.current();
    reportLocalCopy(await copy);
  };
  const handleLoad = (event: ImageLoadEventData) => {
    if (shownUri && remote && isRemote(shownUri)) storeCopy(source.uri).catch(() => {});
    onLoad?.(event);
  };
  const handleError: typeof onError = async (event) => {
    const { otherSource, reload } = untried.current;
    untried.current.otherSource = false;
    // Removes the broken image, for which browsers draw an icon of their own.
    setShownUri(null);
    const wasLocalCopy = remote && shownUri && !isRemote(shownUri);
    if (wasLocalCopy) {
      await forgetChatImage(uri);
      if (otherSource) return show(uri);
    } else if (otherSource) {
      // The search for a local copy may take longer than the failed download. Offline, that copy is the only
      // picture.
      const copy = await resolveCachedChatImageUri(uri);
      if (copy) return show(copy);
    }
    if (reload) {
      untried.current.reload = false;
      return show(`${uri}${uri.includes('?') ? '&' : '?'}_r=${Date.now()}`);
    }
    endDownload.current();
    if (shownUri) pictureAccess().noteFailure({ uri: shownUri });
    if (isMounted.current) onError?.(event);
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
      onLoad={handleLoad}
      onError={handleError}
      style={look}
    />
  );
}
