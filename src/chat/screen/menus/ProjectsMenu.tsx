import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useChat } from '@/chat/state/ChatContext';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { projectsQuery } from '@/work/library/projectQueries';
import { newestChatTimes, projectsByUse } from '@/work/projects/projectOrder';
import { useThreadChange } from './useThreadChange';

const STALE_AFTER_MS = 60_000;
const MAX_PROJECTS = 12;

const COPY = {
  'zh-CN': { none: '不加入项目' },
  'zh-TW': { none: '不加入專案' },
  en: { none: 'No project' },
};

export function ProjectsMenu() {
  const chat = useChat();
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  const isOpen = chat.openSheet.use((sheet) => sheet === 'projects');
  const chosen = chat.projectChip.use((chip) => chip?.id);
  const { moveToProject } = useThreadChange();
  const { data } = useQuery({
    ...projectsQuery,
    enabled: isOpen,
    staleTime: STALE_AFTER_MS,
  });
  const threads = useQueryClient().getQueryData(threadsQuery.queryKey)?.threads ?? [];
  const projects = projectsByUse(data?.projects ?? [], newestChatTimes(threads));
  return (
    <SheetMenu
      visible={isOpen}
      title={t('drawer.projects')}
      items={[
        {
          label: t('projects.newProject'),
          icon: 'add',
          onPress: () => afterSheetClose(() => chat.openSheet.set('new project')),
        },
        { label: copy.none, selected: !chosen, onPress: () => moveToProject(null) },
        ...projects.slice(0, MAX_PROJECTS).map(
          ({ id, name }): MenuItem => ({
            label: name?.trim() || t('drawer.projects'),
            icon: 'folder-outline',
            selected: id === chosen,
            onPress: () => moveToProject({ id, name: name ?? '' }),
          }),
        ),
      ]}
      onClose={() => chat.openSheet.set(null)}
    />
  );
}
