import type { TextKey } from '@/i18n/translation';
import { filledText } from './toolInput';

/** How a running step is labelled. */
export type ToolPresentation =
  /** The label depends on the tool's input. */
  | { kind: 'dedicated' }
  | { kind: 'hidden' }
  /** The label names the platform. */
  | { kind: 'platform' }
  | {
      kind: 'tool';
      labelKey: TextKey;
      /** Set for unknown tools: a search or a brand may still give a better label. */
      fallback?: true;
    };

const HIDDEN: ToolPresentation = { kind: 'hidden' };
const UNKNOWN_TOOL: ToolPresentation = { kind: 'tool', labelKey: 'chat.toolGeneric', fallback: true };

/** Labels of running steps; those of finished steps are in `labels/`. An unknown tool gets a general label. */
const RUNNING_LABELS = {
  use_skill: 'chat.toolSkill',
  run_command: 'chat.toolShell',
  search_files: 'chat.toolFileSearch',
  list_files: 'chat.toolFindFiles',
  knowledge_base: 'chat.toolKb',
  recall_memory: 'chat.toolMemory',
  remember: 'chat.toolRemember',
  manage_tasks: 'chat.toolTasks',
  computer_use: 'chat.toolComputerUseRunning',
  doc_text_extract: 'chat.toolDoc',
  extract_document_images: 'chat.toolExtractImages',
  my_apps: 'chat.toolApps',
  my_files: 'chat.toolDeliver',
  browser: 'chat.toolBrowser',
  generate_presentation: 'chat.toolPpt',
  save_file: 'chat.toolDeliver',
  load_file: 'chat.toolDeliver',
  web_extract: 'chat.toolWebExtract',
  present_web_sources: 'chat.toolSources',
  conversation_history: 'chat.runHistory',
  conversation_images: 'chat.runImages',
  memory: 'chat.runMemory',
  scheduled_tasks: 'chat.runRoutines',
  manage_calendar: 'chat.runCalendar',
  my_skills: 'chat.runSkills',
  import_history: 'chat.runImport',
  manage_connectors: 'chat.runConnectors',
  workspace: 'chat.toolShell',
  shell: 'chat.toolShell',
  write_file: 'chat.toolWriteFile',
  edit_file: 'chat.toolEditFile',
  read_file: 'chat.toolReadFile',
  grep: 'chat.toolFileSearch',
  extract_archive: 'chat.toolExtractArchive',
  office_pdf: 'chat.toolOfficePdf',
  autocad: 'chat.toolAutocad',
  illustrator: 'chat.toolIllustrator',
  agent: 'chat.toolAgent',
  expert_task: 'chat.toolExpert',
  workflow: 'chat.toolWorkflow',
  message_agent: 'chat.toolMessageAgent',
  stop_task: 'chat.toolStopTask',
  list_agents: 'chat.toolListAgents',
  web_scrape: 'chat.toolScrape',
  run_code: 'chat.toolCode',
} satisfies Record<string, TextKey>;

const forTools = (presentation: ToolPresentation, names: readonly string[]) =>
  names.map((name) => [name, presentation] as const);

export const LOCAL_TOOLS: readonly string[] = [
  'local_computer',
  'local_bash',
  'local_read',
  'local_edit',
  'local_write',
  'local_grep',
  'local_glob',
  'local_patch',
  'local_job',
];

/** These steps are shown as cards in the reply, not in the list of steps. */
const CARD_STEPS = ['show_card', 'ask_user_question'] as const;
export type CardStep = (typeof CARD_STEPS)[number];

export const cardOfTool = (name: string): CardStep | undefined => CARD_STEPS.find((card) => card === name);

const PRESENTATIONS: ReadonlyMap<string, ToolPresentation> = new Map([
  ...Object.entries(RUNNING_LABELS).flatMap(([name, labelKey]) =>
    forTools({ kind: 'tool', labelKey }, [name]),
  ),
  ...forTools({ kind: 'dedicated' }, ['web_search', 'generate_image', 'generate_video', 'generate_3d']),
  ...forTools({ kind: 'platform' }, ['platform_search']),
  ...forTools(HIDDEN, ['completion_check', 'load_tools', 'file_generation_guide', ...CARD_STEPS]),
  ...forTools({ kind: 'tool', labelKey: 'chat.toolLocal' }, [...LOCAL_TOOLS, 'exec_command', 'apply_patch']),
]);

export function resolveToolPresentation(name: string): ToolPresentation {
  if (name.startsWith('verify_')) return HIDDEN;
  return PRESENTATIONS.get(name) ?? UNKNOWN_TOOL;
}

type WebSearch = { readonly mode?: unknown; readonly news?: unknown; readonly images?: unknown };

export function resolveWebSearchLabelKey({ mode, news, images }: WebSearch) {
  switch (filledText(mode).toLowerCase()) {
    case 'scrape':
      return 'chat.toolScrape';
    case 'map':
      return 'chat.toolWebMap';
    case 'extract':
      return 'chat.toolWebExtract';
  }
  if (news) return 'chat.searchingNews';
  return images ? 'chat.searchingImages' : 'chat.searchingWeb';
}
