import type { ToolRow } from '@/conversations/reply/toolRows';
import type { IconName } from '@/ui/icons/Ionicons';
import { filledText, inputFields, toolName } from './toolInput';

export type ToolStepKind =
  | 'command'
  | 'read'
  | 'edit'
  | 'find'
  | 'web'
  | 'file'
  | 'skill'
  | 'agent'
  | 'workflow'
  | 'expert'
  | 'search'
  | 'other';

type Kind = {
  kind: ToolStepKind;
  icon: IconName;
  tools: readonly string[];
  /** Values of `action` in calls of the tool "local_computer". */
  actions?: readonly string[];
};

const KINDS: readonly Kind[] = [
  {
    kind: 'command',
    icon: 'terminal-outline',
    tools: ['run_command', 'shell', 'exec_command', 'local_bash', 'workspace'],
    actions: ['shell', 'run'],
  },
  {
    kind: 'read',
    icon: 'document-text-outline',
    tools: ['read_file', 'local_read'],
    actions: ['read'],
  },
  {
    kind: 'edit',
    icon: 'create-outline',
    tools: ['write_file', 'edit_file', 'local_write', 'local_edit', 'apply_patch', 'local_patch'],
    actions: ['write', 'edit', 'apply_patch'],
  },
  {
    kind: 'find',
    icon: 'search-outline',
    tools: ['search_files', 'list_files', 'grep', 'local_grep', 'local_glob'],
    actions: ['grep', 'glob', 'list'],
  },
  { kind: 'web', icon: 'globe-outline', tools: ['web_extract'] },
  { kind: 'file', icon: 'document-outline', tools: ['my_files', 'office_pdf', 'autocad', 'illustrator'] },
  { kind: 'skill', icon: 'book-outline', tools: ['use_skill'] },
  { kind: 'agent', icon: 'people-outline', tools: ['agent'] },
  { kind: 'workflow', icon: 'git-network-outline', tools: ['workflow'] },
  { kind: 'expert', icon: 'people-outline', tools: ['expert_task'] },
  { kind: 'search', icon: 'globe-outline', tools: ['platform_search', 'web_search'] },
];

const kindOfTool = new Map(KINDS.flatMap(({ kind, tools }) => tools.map((name) => [name, kind])));
const kindOfAction = new Map(
  KINDS.flatMap(({ kind, actions = [] }) => actions.map((action) => [action, kind])),
);

export function stepKind(row: ToolRow): ToolStepKind {
  const name = toolName(row);
  if (name === 'local_computer') return kindOfAction.get(filledText(inputFields(row).action)) ?? 'other';
  return kindOfTool.get(name) ?? (name.startsWith('search_') ? 'search' : 'other');
}

export const kindIcon = (kind: ToolStepKind): IconName | undefined =>
  KINDS.find((one) => one.kind === kind)?.icon;
