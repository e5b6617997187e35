import type { ToolRow } from '@/conversations/transcript/toolRows';
import { connectorName } from '@/i18n/recordNames';
import type { TextKey } from '@/i18n/translation';
import { type MatchedBrand, matchPlatformBrand } from '../brands/platformBrands';
import { fieldsOf, filledText, firstString, inputFields, outputFields, toolName } from '../rows/toolInput';
import { actionLabelOf } from './actionLabels';
import { describeBotTool } from './botToolLabels';
import { commandSummary } from './commandSummary';
import { isWebSearch, platformName, searchedKind, searchedPlatform } from './platformSteps';
import type { StepWording } from './stepWording';

/** What a step did, for one line. */
export type StepDescription = {
  label: string;
  /** The file, the query, the command; "" when there is nothing to add. */
  detail: string;
  brand?: MatchedBrand | null;
  /** Its label also holds while it runs. */
  botTool?: boolean;
  /** Only of browser steps: the browser runs in the cloud and can be watched. */
  browser?: boolean;
};

type Fields = Readonly<Record<string, unknown>>;
type Step = { row: ToolRow; name: string; input: Fields; output: Fields; wording: StepWording };
type Rule = (step: Step) => StepDescription | null;

const GENERAL_KEYS = [
  'keyword',
  'query',
  'q',
  'keywords',
  'text',
  'url',
  'endpoint',
  'title',
  'name',
  'action',
];
const PLAIN_KEYS = ['keyword', 'query', 'q', 'keywords', 'text', 'url', 'title', 'name'];
const UUID_LIKE = /^[\da-f-]{36}$/i;

const general = (input: Fields) => firstString(input, GENERAL_KEYS);
const lastPart = (path: string) => path.split('/').at(-1) ?? '';

/** A whole path says too much for one line; a command in a folder is told without its way there. */
function pathDetail(text: string): string {
  const there = text.replace(/^cd\s+\S+\s*&&\s*/, '');
  return /^\/\S*$/.test(there) ? lastPart(there) || there : there;
}

const asksForCommand = ({ command, description }: Fields) => Boolean(command || description);

const WORKSPACE = {
  run_command: 'chat.toolDidRunCommand',
  workspace: 'chat.toolDidRunCommand',
  search_files: 'chat.toolDidSearchFiles',
  list_files: 'chat.toolDidFindFiles',
  read_file: 'chat.toolDidReadFile',
  write_file: 'chat.toolDidWriteFile',
  edit_file: 'chat.toolDidEditFile',
} satisfies Record<string, TextKey>;
const workspaceLabels: ReadonlyMap<string, TextKey> = new Map(Object.entries(WORKSPACE));

const workspace: Rule = ({ name, input, wording }) => {
  const key = workspaceLabels.get(name);
  if (!key) return null;
  const runs = name === 'run_command' || name === 'workspace';
  const detail =
    runs && asksForCommand(input)
      ? commandSummary(input)
      : pathDetail(firstString(input, ['skill', 'pattern', 'command', 'file_path']) || general(input));
  return { label: wording.t(key), detail };
};

type Local = readonly [label: TextKey, ...detail: string[]];
const localTools: ReadonlyMap<string, Local> = new Map<string, Local>([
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

const localTool: Rule = ({ name, input, wording }) => {
  const found = localTools.get(name);
  if (!found) return null;
  const [label, ...keys] = found;
  const runs = label === 'chat.toolLocalRan';
  const detail = runs ? commandSummary(input) : firstString(input, keys);
  const files = Array.isArray(input.files) ? input.files.slice(0, 3).join(', ') : '';
  return { label: wording.t(label), detail: detail || files };
};

const computerActions: ReadonlyMap<unknown, TextKey> = new Map<unknown, TextKey>([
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

const localComputer: Rule = ({ name, input, wording }) => {
  const key = name === 'local_computer' && computerActions.get(input.action);
  if (!key) return null;
  const runs = key === 'chat.toolLocalRan' && asksForCommand(input);
  const keys = input.action === 'attach' ? ['path'] : ['command', 'path', 'pattern', 'tool', 'job_action'];
  return { label: wording.t(key), detail: runs ? commandSummary(input) : firstString(input, keys) };
};

const search: Rule = ({ name, input, wording }) => {
  const { t } = wording;
  if (name === 'web_search') return { label: t('chat.toolDidSearchWeb'), detail: general(input) };
  if (name !== 'platform_search' && !name.startsWith('search_')) return null;
  const searched = searchedPlatform(name, input);
  if (isWebSearch(name, searched)) return { label: t('chat.toolDidSearchWeb'), detail: general(input) };

  const platform = platformName(searched, wording);
  if (input.kind === 'posts') {
    return { label: t('chat.toolDidPosts', { platform }), detail: String(input.id ?? '') };
  }
  return {
    label: t('chat.toolDidSearchPlatform', { platform: platform + searchedKind(input, wording) }),
    detail: general(input),
    brand: matchPlatformBrand(searched),
  };
};

const browserStates: ReadonlyMap<unknown, TextKey> = new Map<unknown, TextKey>([
  ['ready', 'chat.toolDidBrowse'],
  ['waiting_user', 'chat.toolBrowserWaiting'],
  ['control_changed', 'chat.toolBrowserControlChanged'],
  ['closed', 'browser.closed'],
]);

const web: Rule = ({ name, input, output, wording: { t } }) => {
  switch (name) {
    case 'computer_use':
      return {
        label: t(output.ok === false ? 'chat.computerUseTitle' : 'chat.toolComputerUseDid'),
        detail: '',
      };
    case 'browser': {
      const seen = firstString(output, ['title', 'url']) || filledText(input.url);
      return {
        label: t(browserStates.get(output.status) ?? 'browser.title'),
        detail: output.status === 'ready' ? seen : '',
        browser: !output.local,
      };
    }
    case 'web_extract':
      return { label: t('chat.toolDidExtract'), detail: general(input) };
    default:
      return null;
  }
};

const connector: Rule = ({ name, input, wording }) => {
  if (name !== 'connector_api') return null;
  const endpoint = filledText(input.endpoint);
  const called = (filledText(input.platform) || (endpoint.split(/[.:]/)[0] ?? '')).toLowerCase();
  const brand = matchPlatformBrand(called);
  const platform = connectorName(brand, wording.language) || called;
  const key = input.action === 'find' ? 'chat.toolDidBrowseApis' : 'chat.toolDidConnector';
  return { label: wording.t(key, { platform }), detail: endpoint || general(input), brand };
};

const files: Rule = ({ name, input, wording: { t } }) => {
  if (name !== 'my_files') return null;
  const paths = [input.path, ...(Array.isArray(input.paths) ? input.paths : [])];
  const path = paths.map(filledText).find(Boolean);
  const named = firstString(input, ['title', 'name']);
  return path
    ? { label: t('chat.toolDidSaveFile'), detail: named || lastPart(path) }
    : { label: t('chat.toolDidPrepareFile'), detail: named };
};

const LOADED_SKILL = /^\[Skill loaded: (.+?) \(\//;

const skills: Rule = ({ row, name, input, wording: { t } }) => {
  if (name !== 'my_skills') return null;
  if (input.action === 'search') return { label: t('chat.toolDidSearchSkills'), detail: general(input) };
  if (input.action !== 'use') return null;
  const id = filledText(input.skill_id).replace(/^\//, '');
  const loaded = typeof row.output === 'string' ? LOADED_SKILL.exec(row.output)?.[1] : undefined;
  return { label: t('chat.toolDidUseSkill'), detail: loaded ?? (UUID_LIKE.test(id) ? '' : id) };
};

function historyAction(input: Fields): string {
  if (input.list_conversations === true || input.list_conversations === 'true') return 'list';
  return filledText(input.query) ? 'search' : 'read';
}

const ROUTINE_CHANGES = ['create', 'add', 'update', 'pause', 'resume', 'run_now'];
const PROVIDERS: ReadonlyMap<string, string> = new Map([
  ['chatgpt', 'ChatGPT'],
  ['claude', 'Claude'],
]);

const actionTool: Rule = ({ row, name, input, wording }) => {
  const action = name === 'conversation_history' ? historyAction(input) : filledText(input.action);
  const found = actionLabelOf(name, action);
  if (!found) return null;
  const label = wording.t(found.labelKey);
  const detail = firstString(input, found.detail);
  switch (name) {
    case 'conversation_history':
      return { label, detail: action === 'list' ? '' : detail };
    case 'knowledge_base': {
      const file = lastPart(filledText(input.file));
      return { label, detail: file ? (UUID_LIKE.test(file) ? '' : file) : detail };
    }
    case 'scheduled_tasks': {
      const told = !detail && ROUTINE_CHANGES.includes(action) && typeof row.output === 'string';
      return { label, detail: told ? (/「([^」]*)」/.exec(String(row.output))?.[1] ?? '') : detail };
    }
    case 'import_history':
      return { label, detail: PROVIDERS.get(filledText(input.provider).toLowerCase()) ?? '' };
    case 'manage_connectors': {
      const brand = matchPlatformBrand(filledText(input.platform));
      return { label, detail: connectorName(brand, wording.language), brand };
    }
    default:
      return { label, detail };
  }
};

export const lastLine = (text: string | null | undefined): string =>
  text?.trimEnd().split('\n').at(-1)?.trim() ?? '';

const agents: Rule = ({ row, name, input, wording: { t } }) => {
  switch (name) {
    case 'agent':
      return { label: t('chat.toolDidAgent'), detail: firstString(input, ['description', 'subagent_type']) };
    case 'workflow':
      return {
        label: t('chat.toolDidWorkflow'),
        detail: filledText(row.state?.name) || firstString(input, ['name', 'description']),
      };
    case 'message_agent':
      return { label: t('chat.toolDidMessageAgent'), detail: firstString(input, ['to', 'summary']) };
    case 'stop_task':
      return { label: t('chat.toolDidStopTask'), detail: String(input.task_id ?? '') };
    case 'list_agents':
      return { label: t('chat.toolDidListAgents'), detail: '' };
    case 'expert_task':
      return {
        label: t('chat.toolDidExpert'),
        detail: row.status === 'running' ? lastLine(row.progress) : '',
      };
    default:
      return null;
  }
};

const GENERATORS = {
  present_web_sources: 'chat.toolDidSources',
  generate_image: 'chat.toolDidImage',
  generate_video: 'chat.toolDidVideo',
  generate_3d: 'chat.toolDid3d',
  generate_presentation: 'chat.toolDidPpt',
  extract_document_images: 'chat.stepDocImages',
} satisfies Record<string, TextKey>;
const generatorLabels: ReadonlyMap<string, TextKey> = new Map(Object.entries(GENERATORS));

const makers: Rule = ({ name, input, wording: { t } }) => {
  const path = pathDetail(filledText(input.path));
  if (name === 'office_pdf') return { label: t('chat.toolDidOfficePdf'), detail: path };
  if (name === 'autocad') return { label: t('chat.toolDidAutocad'), detail: path };
  if (name === 'illustrator') {
    const first = Array.isArray(input.files) ? filledText(input.files[0]) : '';
    return { label: t('chat.toolDidIllustrator'), detail: pathDetail(first) };
  }
  const key = generatorLabels.get(name);
  return key ? { label: t(key), detail: general(input) } : null;
};

const RULES: readonly Rule[] = [
  workspace,
  localTool,
  localComputer,
  search,
  web,
  connector,
  files,
  skills,
  actionTool,
  agents,
  makers,
];

const ON_COMPUTER: readonly string[] = [
  'local_computer',
  'computer_use',
  'local_bash',
  'local_read',
  'local_edit',
  'local_write',
  'local_grep',
  'local_glob',
  'local_patch',
  'local_job',
];

/** The user's own computer on which a step acted. */
export function toolComputer(row: ToolRow): string {
  if (!ON_COMPUTER.includes(toolName(row))) return '';
  const output = outputFields(row);
  const named = filledText(output.computer) || filledText(fieldsOf(output._display_output).computer);
  return named || (row.status === 'running' ? filledText(inputFields(row).computer) : '');
}

function describe(row: ToolRow, wording: StepWording): StepDescription {
  const [name, input, output] = [toolName(row), inputFields(row), outputFields(row)];
  const botLabel = describeBotTool(name, input, output, wording);
  if (botLabel) return { label: botLabel, detail: '', botTool: true };

  const step = { row, name, input, output, wording };
  let found: StepDescription | null = null;
  for (const rule of RULES) {
    found = rule(step);
    if (found) break;
  }
  const description = found ?? {
    label: wording.t('chat.toolDidOther'),
    detail: firstString(input, PLAIN_KEYS),
  };
  const computer = toolComputer(row);
  if (!computer) return description;
  return { ...description, label: wording.t('chat.toolOnComputer', { label: description.label, computer }) };
}

type Described = { wording: StepWording; description: StepDescription };
const described = new WeakMap<ToolRow, Described>();

/** Steps are worded again and again while a reply is written, and mostly say the same. */
export function describeTool(row: ToolRow, wording: StepWording): StepDescription {
  const known = described.get(row);
  const isKnown =
    known?.wording.t === wording.t &&
    known.wording.bots === wording.bots &&
    known.wording.skills === wording.skills;
  if (known && isKnown) return known.description;
  const description = describe(row, wording);
  described.set(row, { wording, description });
  return description;
}

/** The detail as it follows the label: what was searched for stands in quotes. */
export function detailText(row: ToolRow, detail: string, { language }: StepWording): string {
  if (!detail) return '';
  const name = toolName(row);
  const isChinese = language.startsWith('zh');
  if (name === 'platform_search' || name === 'web_search' || name.startsWith('search_')) {
    return isChinese ? `「${detail}」` : ` “${detail}”`;
  }
  return isChinese ? `：${detail}` : `: ${detail}`;
}
