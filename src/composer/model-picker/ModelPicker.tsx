import { useRef, useState } from 'react';
import { chatEffort, chatModel, switchEffort } from '@/conversations/models/chatModels';
import type { ChatEffort } from '@/conversations/models/modelCatalogue';
import { selectionAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { ModelButton } from './ModelButton';
import { ModelSheet } from './ModelSheet';
import { useModelOffer } from './useModelOffer';

type ModelPickerProps = {
  /** The stored value. The model may no longer exist. */
  model: string;
  reasoningEffort: string;
  onModeChange: (model: string, effort: ChatEffort) => void;
  /** Returns true if the host will ask for confirmation. The picker then closes first. */
  confirmsChange?: (model: string, effort: ChatEffort) => boolean;
  /** Starts the composer's animation for the highest effort. */
  onIgnite?: () => void;
  compact?: boolean;
};

export function ModelPicker({
  model,
  reasoningEffort,
  onModeChange,
  confirmsChange,
  onIgnite,
  compact = false,
}: ModelPickerProps) {
  const offer = useModelOffer();
  const [page, setPage] = useState<'closed' | 'models' | 'effort'>('closed');
  /** True if the highest effort was just chosen: `onIgnite` is then called when the sheet closes. */
  const ignitesOnClose = useRef(false);
  const current = chatModel(model);
  const effort = chatEffort(reasoningEffort, current.value);
  const open = page !== 'closed';

  const close = () => {
    setPage('closed');
    if (!ignitesOnClose.current) return;
    ignitesOnClose.current = false;
    onIgnite?.();
  };

  const pickModel = (value: string) => {
    const next = switchEffort(effort, current.value, value);
    if (value !== current.value) void selectionAsync();
    close();
    if (value !== current.value || next !== effort) onModeChange(value, next);
  };

  const commitEffort = (next: ChatEffort) => {
    if (next === effort) return;
    ignitesOnClose.current = next === 'ultra';
    if (confirmsChange?.(current.value, next)) close();
    onModeChange(current.value, next);
  };

  return (
    <>
      <ModelButton
        current={current}
        effort={effort}
        expanded={open}
        compact={compact}
        onPress={() => {
          if (open) return close();
          keyboard.hideOnPhones();
          ignitesOnClose.current = false;
          setPage('models');
        }}
      />
      <ModelSheet
        page={page}
        offer={offer}
        current={current}
        effort={effort}
        onPage={setPage}
        onClose={close}
        onPickModel={pickModel}
        onCommitEffort={commitEffort}
      />
    </>
  );
}
