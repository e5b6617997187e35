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
  const swipeBackView = useRef<EdgeSwipeBackHandle>(null);
  const afterClose = useRef<(() => void) | undefined>(undefined);
  const [hasEntered, setHasEntered] = useState(false);
  const [index, setIndex] = useState(gallery?.index ?? 0);

  const swipedTo = gallery && index !== gallery.index ? gallery.entries[index] : undefined;
  const item = useMemo(() => (swipedTo ? prepare(swipedTo) : entry.item), [swipedTo, prepare, entry.item]);
  // Galleries don't offer versions.
  const originalFile = { uri: item.uri, fileId: gallery ? undefined : item.fileId };
  const { file, revision, chooseRevision, attempt, retry, goneStatus, markGone } = useShownFile(item);
  const { running, progress, run } = useRunningAction();

  const { kind, name, fileId, library, onLocate } = file;
  const isMedia = kind === 'image' || kind === 'video';
  const dark = gallery !== null || (isMedia && !fileId);
  const extendsBehindTopBar = dark || (isMedia && !library);
  const actions = barActions(goneStatus ? [] : file.actions, Boolean(fileId), copy.openOther);
  const isRunningHere = running?.uri === file.uri;

  const runAction = (action: PreviewAction) => void run(action, file.uri, revision);
  const versions = useFileVersions(originalFile, revision, chooseRevision);
  /** `next` is called once the closing animation has ended. */
  const close = (next?: () => void) => {
    afterClose.current = next;
    if (swipeBackView.current) swipeBackView.current.goBack();
    else finish();
  };
  const finish = () => {
    onClose();
    afterClose.current?.();
  };
  const { openElsewhere } = actions;
  return (
    <EdgeSwipeBackView
      ref={swipeBackView}
      interactive
      enterOnMount
      gesture={!gallery || gallery.entries.length < 2}
      onEnterComplete={() => setHasEntered(true)}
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
                position={
                  gallery && gallery.entries.length > 1 ? { index, count: gallery.entries.length } : null
                }
                versions={versions}
                actions={actions}
                running={running && { id: running.action.id, isThisFile: isRunningHere }}
                onRun={runAction}
                onClose={() => close()}
                onLocate={onLocate ? () => close(onLocate) : undefined}
              />
              {gallery ? (
                <MediaPager
                  entries={gallery.entries}
                  index={index}
                  onIndex={setIndex}
                  onGone={markGone}
                  onClose={() => close()}
                />
              ) : (
                <ViewerContent
                  page={{
                    ...file,
                    attempt,
                    onRetry: retry,
                    onOpen: openElsewhere ? () => runAction(openElsewhere) : undefined,
                    onGone: (status) => markGone(status),
                    onClose: extendsBehindTopBar ? () => close() : undefined,
                  }}
                  gone={goneStatus}
                  hasEntered={hasEntered}
                  extendsBehindTopBar={extendsBehindTopBar}
                />
              )}
              {isRunningHere && progress && <ProgressPill progress={progress} isVideo={kind === 'video'} />}
            </View>
          </ViewerBackdropContext>
        </ViewerFileNameContext>
      </ViewerTheme>
    </EdgeSwipeBackView>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
