import type { MemoryScope, Project } from '@/api/endpoints/work/projects';
import { useTranslation } from '@/i18n/translation';
import { SheetMenu } from '@/ui/menu/SheetMenu';

type ProjectMemoryMenuProps = {
  project: Project;
  onChoose: (scope: MemoryScope) => void;
  onOpen: () => void;
  onClose: () => void;
};

export function ProjectMemoryMenu({ project, onChoose, onOpen, onClose }: ProjectMemoryMenuProps) {
  const { t } = useTranslation();
  const hasOwnMemory = project.memory_scope === 'project';
  return (
    <SheetMenu
      visible
      title={t('memory.scopeLabel')}
      items={[
        { label: t('memory.defaultScope'), selected: !hasOwnMemory, onPress: () => onChoose('default') },
        { label: t('memory.projectScope'), selected: hasOwnMemory, onPress: () => onChoose('project') },
        { label: t('projects.memoryTitle'), icon: 'lucide:brain', onPress: onOpen },
      ]}
      onClose={onClose}
    />
  );
}
