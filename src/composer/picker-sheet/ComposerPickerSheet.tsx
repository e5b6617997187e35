/*
 * Shows the picker for skills or connectors as a pushed page, with the preview of a skill laid
 * over it. The parent's lists go through to `PickerPage`, and a choice comes back as a row and
 * leaves through `onSkill` or `onSource`. The preview is kept here as a stack of skill ids with a
 * closing flag, so it goes away in two steps: the flag starts the slide, and `onClosed` removes
 * it.
 */
import { useState } from 'react';
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Skill } from '@/api/endpoints/work/skills';
import { session } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import type { PickerRow } from '@/skills/pickerLists';
import { PushedPage } from '@/ui/pages/PushedPage';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type PickerLists, PickerPage } from './PickerPage';
import { SkillPreview } from './SkillPreview';

type ComposerPickerSheetProps = PickerLists & {
  visible: boolean;
  onClose: () => void;
  /** Also called for a connector that is already selected, which removes it. */
  onSource?: (source: ConnectorPlatform) => void;
  onSkill?: (skill: Skill) => void;
};

export function ComposerPickerSheet({
  visible,
  onClose,
  onSource,
  onSkill,
  ...lists
}: ComposerPickerSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { kind, selectedIds } = lists;
  const ownerId = session.getUserId() ?? '';
  const [wasVisible, setWasVisible] = useState(false);
  /** The key of the page, so that each opening starts without a search. */
  const [openCount, setOpenCount] = useState(0);
  const [preview, setPreview] = useState<{ ids: readonly string[]; closing: boolean } | null>(null);
  // Setting state while rendering makes React render again before it shows anything, so a reopened
  // sheet does not flash its old search or preview. `wasVisible` stops this after one extra pass.
  // Closing resets nothing, so the content stays in place while the page leaves.
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) {
      setOpenCount(openCount + 1);
      setPreview(null);
    }
  }

  const close = () => {
    keyboard.dismiss();
    onClose();
  };
  const pickSkill = (skill: Skill) => {
    close();
    // A skill that is already selected still closes the sheet, but is not reported a second time.
    if (!selectedIds.includes(skill.id)) onSkill?.(skill);
  };
  // A new connector gives a haptic tick, is reported and closes the sheet. One that is already
  // selected is only reported, and the sheet stays open.
  const choose = ({ id, source, skill }: PickerRow) => {
    const isNew = !selectedIds.includes(id);
    if (isNew) void selectionAsync();
    if (skill) return pickSkill(skill);
    onSource?.(source);
    if (isNew) close();
  };
  // Null stays null, so a late call cannot bring back a preview that has already gone.
  const closePreview = () => setPreview((shown) => shown && { ...shown, closing: true });

  return (
    <PushedPage
      visible={visible}
      onClose={close}
      title={t(kind === 'skills' ? 'skills.title' : 'connectors.title')}
      background={pageSurfaces(colors).page}
      overlay={
        preview && {
          onClose: closePreview,
          content: (
            <SkillPreview
              ownerId={ownerId}
              skillIds={preview.ids}
              closing={preview.closing}
              onClose={closePreview}
              onClosed={() => setPreview(null)}
              onUse={pickSkill}
              onChange={(ids) => setPreview({ ids, closing: false })}
            />
          ),
        }
      }
    >
      <PickerPage
        key={openCount}
        {...lists}
        visible={visible}
        ownerId={ownerId}
        onChoose={choose}
        onPreview={(skillId) => {
          keyboard.dismiss();
          setPreview({ ids: [skillId], closing: false });
        }}
      />
    </PushedPage>
  );
}
