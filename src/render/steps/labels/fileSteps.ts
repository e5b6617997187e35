import type { TextKey } from '@/i18n/translation';
import type { Fields } from '@/lib/isRecord';
import { firstString, textsOrNumbers } from '../rows/toolInput';
import { commandSummary } from './commandSummary';
import { generalDetail, pathDetail, type StepRule } from './stepRule';

const hasCommand = ({ command, description }: Fields) => Boolean(command || description);

const WORKSPACE_LABELS = {
  run_command: 'chat.toolDidRunCommand',
  workspace: 'chat.toolDidRunCommand',
  search_files: 'chat.toolDidSearchFiles',
  list_files: 'chat.toolDidFindFiles',
  read_file: 'chat.toolDidReadFile',
  write_file: 'chat.toolDidWriteFile',
  edit_file: 'chat.toolDidEditFile',
} satisfies Record<string, TextKey>;
const workspaceLabels: ReadonlyMap<string, TextKey> = new Map(Object.entries(WORKSPACE_LABELS));

export const workspaceRule: StepRule = ({ name, input, wording }) => {
  const key = workspaceLabels.get(name);
  if (!key) return null;
  const isCommand = name === 'run_command' || name === 'workspace';
  const detail =
    isCommand && hasCommand(input)
      ? commandSummary(input)
      : pathDetail(firstString(input, ['skill', 'pattern', 'command', 'file_path']) || generalDetail(input));
  return { label: wording.t(key), detail };
};

/** `detail`: fields of the tool's input that tell what the step is about. */
type LocalToolLabel = readonly [label: TextKey, ...detail: string[]];
const localToolLabels: ReadonlyMap<string, LocalToolLabel> = new Map<string, LocalToolLabel>([
  ['exec_command', ['chat.toolLocalRan']],
  ['local_bash', ['chat.toolLocalRan']],
  ['local_read', ['chat.toolLocalRead', 'path']],
  ['local_edit', ['chat.toolLocalEdit', 'path']],
  ['local_write', ['chat.toolLocalWrite', 'path']],
  ['local_grep', ['chat.toolLocalGrep', 'pattern']],
  ['local_glob', ['chat.toolLocalGlob', 'pattern']],
  ['local_patch', ['chat.toolLocalPatch']],
  ['apply_patch', ['chat.toolLocalPatch']],
  ['local_job', ['chat.toolLocalJob', 'job_action']],
]);

export const localToolRule: StepRule = ({ name, input, wording }) => {
  const found = localToolLabels.get(name);
  if (!found) return null;
  const [label, ...keys] = found;
  const isCommand = label === 'chat.toolLocalRan';
  const detail = isCommand ? commandSummary(input) : firstString(input, keys);
  return { label: wording.t(label), detail: detail || textsOrNumbers(input.files).slice(0, 3).join(', ') };
};

const computerActionLabels: ReadonlyMap<unknown, TextKey> = new Map<unknown, TextKey>([
  ['shell', 'chat.toolLocalRan'],
  ['run', 'chat.toolLocalRan'],
  ['read', 'chat.toolLocalRead'],
  ['list', 'chat.toolLocalList'],
  ['write', 'chat.toolLocalWrite'],
  ['edit', 'chat.toolLocalEdit'],
  ['apply_patch', 'chat.toolLocalPatch'],
  ['grep', 'chat.toolLocalGrep'],
  ['glob', 'chat.toolLocalGlob'],
  ['job', 'chat.toolLocalJob'],
  ['mcp', 'chat.toolLocalMcp'],
  ['attach', 'chat.toolLocalAttach'],
  ['info', 'chat.toolLocalInfo'],
]);

export const localComputerRule: StepRule = ({ name, input, wording }) => {
  const key = name === 'local_computer' && computerActionLabels.get(input.action);
  if (!key) return null;
  const isCommand = key === 'chat.toolLocalRan' && hasCommand(input);
  const keys = input.action === 'attach' ? ['path'] : ['command', 'path', 'pattern', 'tool', 'job_action'];
  return { label: wording.t(key), detail: isCommand ? commandSummary(input) : firstString(input, keys) };
};
