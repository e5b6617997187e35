import { StatusBar } from 'expo-status-bar';
import { useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PreviewAction, ViewerItem } from '@/files/viewerItem';
import { useCopy } from '@/i18n/useCopy';
import { type EdgeSwipeBackHandle, EdgeSwipeBackView } from '@/ui/pages/EdgeSwipeBackView';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ViewerBackdropContext, ViewerFileNameContext, ViewerTheme } from '@/viewer/ViewerTheme';
import { MediaPager } from '../media/MediaPager';
import type { PreparedViewerItem } from '../prepareItem';
import { VIEWER_COPY } from '../viewerCopy';
import type { ViewerStackEntry } from '../viewerStack';
import { barActions } from './barActions';
import { ProgressPill } from './ProgressPill';
import { useFileVersions } from './useFileVersions';
import { useRunningAction } from './useRunningAction';
import { useShownFile } from './useShownFile';
import { ViewerContent } from './ViewerContent';
import { ViewerTopBar } from './ViewerTopBar';

const BLACK = '#000';

export type ViewerScreenProps = {
  entry: ViewerStackEntry;
  prepare: (item: ViewerItem) => PreparedViewerItem;
  onClose: () => void;
};

export function ViewerScreen({ entry, prepare, onClose }: ViewerScreenProps) {
  const { gallery } = entry;
  const { colors } = useTheme();
  const copy = useCopy(VIEWER_COPY);
  const frame = useRef<EdgeSwipeBackHandle>(null);
  const afterwards = useRef<(() => void) | undefined>(undefined);
  const [entered, setEntered] = useState(false);
  const [index, setIndex] = useState(gallery?.index ?? 0);

  const turnedTo = gallery && index !== gallery.index ? gallery.entries[index] : undefined;
  const item = useMemo(() => (turnedTo ? prepare(turnedTo) : entry.item), [turnedTo, prepare, entry.item]);
  const stored = { uri: item.uri, fileId: gallery ? undefined : item.fileId };
  const { file, revision, chooseRevision, attempt, retry, gone, noteGone } = useShownFile(item);
  const { running, progress, run } = useRunningAction();

  const { kind, name, fileId, library, onLocate } = file;
  const isMedia = kind === 'image' || kind === 'video';
  const dark = gallery !== null || (isMedia && !fileId);
  const bare = dark || (isMedia && !library);
  const actions = barActions(gone ? [] : file.actions, Boolean(fileId), copy.openOther);
  const isHere = running?.uri === file.uri;

  const runAction = (action: PreviewAction) => void run(action, file.uri, revision);
  const versions = useFileVersions(stored, revision, chooseRevision);
  const close = (next?: () => void) => {
    afterwards.current = next;
    if (frame.current) frame.current.goBack();
    else finish();
  };
  const finish = () => {
    onClose();
    afterwards.current?.();
  };
  const { open } = actions;
  return (
    <EdgeSwipeBackView
      ref={frame}
      interactive
      enterOnMount
      gesture={!gallery || gallery.entries.length < 2}
      onEnterComplete={() => setEntered(true)}
      onBack={finish}
    >
      <ViewerTheme dark={dark}>
        <ViewerFileNameContext value={name}>
          <ViewerBackdropContext value={dark ? BLACK : null}>
            {dark && <StatusBar style="light" animated />}
            <View
              accessibilityViewIsModal
              onAccessibilityEscape={() => close()}
              style={[styles.page, { backgroundColor: dark ? BLACK : colors.bg }]}
            >
              <ViewerTopBar
                dark={dark}
                name={name}
                place={
                  gallery && gallery.entries.length > 1 ? { index, count: gallery.entries.length } : null
                }
                versions={versions}
                actions={actions}
                running={running && { id: running.action.id, here: isHere }}
                onRun={runAction}
                onClose={() => close()}
                onLocate={onLocate ? () => close(onLocate) : undefined}
              />
              {gallery ? (
                <MediaPager
                  entries={gallery.entries}
                  index={index}
                  onIndex={setIndex}
                  onGone={noteGone}
                  onClose={() => close()}
                />
              ) : (
                <ViewerContent
                  page={{
                    ...file,
                    attempt,
                    onRetry: retry,
                    onOpen: open ? () => runAction(open) : undefined,
                    onGone: (status) => noteGone(status),
                    onClose: bare ? () => close() : undefined,
                  }}
                  gone={gone}
                  entered={entered}
                  bare={bare}
                />
              )}
              {isHere && progress && <ProgressPill progress={progress} isVideo={kind === 'video'} />}
            </View>
          </ViewerBackdropContext>
        </ViewerFileNameContext>
      </ViewerTheme>
    </EdgeSwipeBackView>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
