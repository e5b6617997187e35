import { StyleSheet, View } from 'react-native';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { VoiceMessage } from '@/files/sent/VoiceMessage';
import { useDisplayUri } from '@/platform/pictures/localPicture';
import { Spinner } from '@/ui/controls/Spinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useCachedViewerUri } from '../preloading/useCachedViewerUri';
import { PreviewFailure } from '../screen/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { AttachmentAudio } from './AttachmentAudio';
import { useGone } from './useGone';

/** A sound: of the library with a player of its own, of a message as the message shows it. */
export function AudioPage({ uri, name, library, attempt, onRetry, onOpen, onGone }: ViewerPage) {
  const { colors } = useTheme();
  const file = useCachedViewerUri(uri, name, true, attempt);
  useGone(file.gone, onGone);
  const copy = useDisplayUri(file.uri);
  if (file.failed) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  if (file.loading || !copy) return <Spinner />;
  if (library) return <AttachmentAudio uri={copy} onRetry={onRetry} onOpen={onOpen} />;
  return (
    <View style={[styles.note, { backgroundColor: colors.surface }]}>
      <VoiceMessage url={mediaUrl(uri)} copy={copy} name={name} />
    </View>
  );
}

const styles = StyleSheet.create({ note: { paddingHorizontal: 16, paddingVertical: 12, borderRadius: 14 } });
