import { StyleSheet, View } from 'react-native';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { VoiceMessage } from '@/files/sent/VoiceMessage';
import { useDisplayUri } from '@/platform/pictures/useDisplayUri';
import { Spinner } from '@/ui/controls/Spinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { useCachedViewerUri } from '../preloading/useCachedViewerUri';
import type { ViewerPage } from '../screen/ViewerContent';
import { AttachmentAudio } from './AttachmentAudio';

export function AudioPage(page: ViewerPage) {
  const { uri, name, library, onRetry, onOpen } = page;
  const { colors } = useTheme();
  const file = useCachedViewerUri(page, name);
  const displayUri = useDisplayUri(file.status === 'ready' ? file.content : '');
  if (file.status === 'loading') return <PreviewPending {...file} onRetry={onRetry} onOpen={onOpen} />;
  if (file.status === 'failed') return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  if (!displayUri) return <Spinner />;
  // Files of the library get a large player, others look like a voice message in a chat.
  if (library) return <AttachmentAudio uri={displayUri} name={name} onRetry={onRetry} onOpen={onOpen} />;
  return (
    <View style={[styles.note, { backgroundColor: colors.surface }]}>
      <VoiceMessage url={mediaUrl(uri)} localUri={displayUri} name={name} />
    </View>
  );
}

const styles = StyleSheet.create({ note: { paddingHorizontal: 16, paddingVertical: 12, borderRadius: 14 } });
