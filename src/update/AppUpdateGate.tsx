import { type ReactNode, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { onUserInput } from '@/platform/screen/userInput';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { markUserActive } from './calm/holds';
import { appQuiescing, onAppQuiesce } from './calm/quiescence';
import { followUpdates } from './followUpdates';
import { changeGate, gate } from './gate/gateState';
import { OpenPageWatcher } from './launch/OpenPageWatcher';
import { RequiredUpdate } from './native/RequiredUpdate';
import { useBlockingUpdate } from './native/useBlockingUpdate';
import { finishInstallScreen } from './switching/doorSwitch';
import { InstallScreen } from './switching/InstallScreen';
import { SwitchStandIn } from './switching/SwitchStandIn';

function noteInput() {
  const { launchView, installScreen } = gate.get();
  // Touching the update screen doesn't count as using the app. Typing still does: composers tell of it themselves.
  if (launchView !== 'update' && installScreen?.door !== 'urgent') markUserActive();
}

/** Returning false passes the touch on to the view below the finger. */
const noteTouch = () => {
  noteInput();
  return false;
};

/** Wraps the whole app, so that updates can cover, block or unmount it. */
export function AppUpdateGate({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const installScreen = gate.use((state) => state.installScreen);
  const blockingUpdate = useBlockingUpdate();
  useEffect(followUpdates, []);
  useEffect(() => onUserInput(noteInput), []);
  useEffect(() => changeGate({ pageColor: colors.bg }), [colors.bg]);
  return (
    <View style={styles.fill} onStartShouldSetResponderCapture={noteTouch}>
      <OpenPageWatcher />
      <AppScreens isCovered={installScreen !== null}>
        {blockingUpdate ? <RequiredUpdate target={blockingUpdate} /> : children}
      </AppScreens>
      {installScreen && (
        <InstallScreen urgent={installScreen.door === 'urgent'} onDone={finishInstallScreen} />
      )}
      <SwitchStandIn />
    </View>
  );
}

function AppScreens({ isCovered, children }: { isCovered: boolean; children: ReactNode }) {
  const isQuiescing = useSyncExternalStore(onAppQuiesce, appQuiescing, appQuiescing);
  if (isQuiescing) return null;
  return (
    // The text field keeps its focus: typing on cancels the restart into the new version, and no letter is
    // lost.
    <View aria-hidden={isCovered} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
