/*
 * Pairs a pill button with a sheet and holds the one flag that says whether the sheet is open.
 */
import { type ReactNode, useState } from 'react';
import { PillButton } from '@/ui/controls/PillButton';

type OpenSheetButtonProps = {
  label: string;
  /**
   * Called on every render, also while closed, so the sheet gets `visible: false` instead of being
   * removed from the tree here.
   */
  children: (sheet: { visible: boolean; onClose: () => void }) => ReactNode;
};

/** Opens the sheet that `children` draws. */
export function OpenSheetButton({ label, children }: OpenSheetButtonProps) {
  const [visible, setVisible] = useState(false);
  return (
    <>
      <PillButton label={label} onPress={() => setVisible(true)} />
      {children({ visible, onClose: () => setVisible(false) })}
    </>
  );
}
