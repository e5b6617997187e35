import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ComputerPageAction, ComputerPageStatus } from '../page-chrome/ActionCapsule';
import { ComputerFloatingBack, FLOATING_TOP_INSET } from '../page-chrome/ComputerFloatingBack';
import { ComputerPageHeader } from '../page-chrome/ComputerPageHeader';
import { RemotePage } from '../page-chrome/RemotePage';
import { useComputerLandscape, useComputerRotation } from '../remote-picture/remoteRotation';

type ScreenProps = {
  /** The header shows the reported status and action. */
  onStatus: (status: ComputerPageStatus | null) => void;
  onAction: (action: ComputerPageAction | null) => void;
  /** Height that the floating header covers in landscape, otherwise 0. */
  topInset: number;
};

type ScreenFrameProps = {
  title: string;
  onBack: () => void;
  children: (screenProps: ScreenProps) => ReactNode;
};

export function ScreenFrame({ title, onBack, children }: ScreenFrameProps) {
  const [status, onStatus] = useState<ComputerPageStatus | null>(null);
  const [action, onAction] = useState<ComputerPageAction | null>(null);
  useComputerRotation();
  const isLandscape = useComputerLandscape();
  return (
    <RemotePage>
      {!isLandscape && <ComputerPageHeader title={title} status={status} action={action} onBack={onBack} />}
      <View style={styles.screen}>
        {children({ onStatus, onAction, topInset: isLandscape ? FLOATING_TOP_INSET : 0 })}
        {isLandscape && (
          <ComputerFloatingBack title={title} onBack={onBack} status={status} action={action} />
        )}
      </View>
    </RemotePage>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
