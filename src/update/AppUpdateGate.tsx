import { type ReactNode, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { onUserInput } from '@/platform/screen/userInput';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { markUserActive } from './calm/holds';
import { appQuiescing, onAppQuiesce } from './calm/quiescence';
import { followUpdates } from './followUpdates';
import { changeGate, gate } from './gate/gateState';
import { PageWatch } from './launch/PageWatch';
import { RequiredUpdate } from './native/RequiredUpdate';
import { useRequiredWall } from './native/useRequiredWall';
import { finishInstallScreen } from './switching/doorSwitch';
import { InstallScreen } from './switching/InstallScreen';
import { SwitchStandIn } from './switching/SwitchStandIn';

function noteInput() {
  // Who watches how a new version comes has not begun to use the app.
  if (gate.get().launchView !== 'update') markUserActive();
}

/** Hears of every touch first, and leaves it to the view that it is meant for. */
const noteTouch = () => {
  noteInput();
  return false;
};

/** Every screen lies inside: the place from which an update can hold them all back. */
export function AppUpdateGate({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const installScreen = gate.use((state) => state.installScreen);
  const wall = useRequiredWall();
  useEffect(followUpdates, []);
  useEffect(() => onUserInput(noteInput), []);
  useEffect(() => changeGate({ pageColor: colors.bg }), [colors.bg]);
  return (
    <View style={styles.fill} onStartShouldSetResponderCapture={noteTouch}>
      <PageWatch />
      <Screens isCovered={installScreen !== null}>
        {wall ? <RequiredUpdate target={wall} /> : children}
      </Screens>
      {installScreen && (
        <InstallScreen urgent={installScreen.door === 'urgent'} onDone={finishInstallScreen} />
      )}
      <SwitchStandIn />
    </View>
  );
}

function Screens({ isCovered, children }: { isCovered: boolean; children: ReactNode }) {
  const isQuiescing = useSyncExternalStore(onAppQuiesce, appQuiescing, appQuiescing);
  if (isQuiescing) return null;
  return (
    // The focus stays: whoever goes on typing calls the switch off, and loses no letter.
    <View aria-hidden={isCovered} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
