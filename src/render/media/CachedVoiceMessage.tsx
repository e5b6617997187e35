/*
 * Draws a voice note at once with its remote address, and adds the uri of a cached copy when that
 * is ready. If caching fails, the remote address stays the only source.
 */
import { useEffect, useState } from 'react';
import { isFromOutside } from '@/api/addresses/mediaAddresses';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { VoiceMessage } from '@/files/sent/VoiceMessage';
import { displayUri } from '@/platform/files/fileSystem';

type CachedVoiceMessageProps = {
  uri: string;
  name?: string;
  dur?: number;
  /** The note is drawn on the accent colour. */
  colored?: boolean;
  onLongPress?: () => void;
};

/**
 * Another address remounts the note, so the local file of the previous one can't stay in its
 * state.
 */
export const CachedVoiceMessage = (props: CachedVoiceMessageProps) => (
  <Note key={canonicalApiUrl(props.uri)} {...props} />
);

function Note({ uri, name, dur, colored = true, onLongPress }: CachedVoiceMessageProps) {
  const [localFile, setLocalFile] = useState<string>();
  useEffect(() => {
    if (isFromOutside(uri)) return;
    // The cleanup sets this, so a download that ends late doesn't set the file after an unmount or
    // a new name.
    let unmounted = false;
    cacheRemoteMedia(uri, name || 'voice.m4a')
      .then(displayUri)
      .then(
        (file) => unmounted || setLocalFile(file),
        () => {},
      );
    return () => {
      unmounted = true;
    };
  }, [uri, name]);
  return (
    <VoiceMessage
      colored={colored}
      url={uri}
      localUri={localFile}
      name={name}
      dur={dur}
      onLongPress={onLongPress}
    />
  );
}
