/*
 * Rules that word finished steps for files, skills, account actions, agents and created media.
 * Each takes a step's name and input and returns a label with a detail, or null when the tool or
 * its action isn't covered. The detail comes from the input where possible, and some rules read
 * the step's output, state or progress for a better name. Raw ids that look like a UUID are kept
 * out of the skill and knowledge base details.
 */
import { shownFileName } from '@/files/shownFileName';
import { connectorName } from '@/i18n/catalogNames';
import type { TextKey } from '@/i18n/translation';
import type { Fields } from '@/lib/isRecord';
import { matchPlatformBrand } from '../brands/platformBrands';
import { filledText, firstString, textOrNumber } from '../rows/toolInput';
import { actionLabelOf } from './actionLabels';
import { generalDetail, lastLine, lastPart, pathDetail, type StepRule, UUID_LIKE } from './stepRule';

export const fileDeliveryRule: StepRule = ({ name, input, wording: { t } }) => {
  if (name !== 'my_files') return null;
  // The single path goes before the list, and the first one with text in it is used. A paths value
  // that is no array is ignored.
  const paths = [input.path, ...(Array.isArray(input.paths) ? input.paths : [])];
  const path = paths.map(filledText).find(Boolean);
  const title = firstString(input, ['title', 'name']);
  // A given title is preferred to the file's own name. Without any path the step counts as
  // prepared rather than saved.
  return path
    ? { label: t('chat.toolDidSaveFile'), detail: shownFileName(title || lastPart(path)) }
    : { label: t('chat.toolDidPrepareFile'), detail: title };
};

/**
 * Takes the name up to the first " (/": "[Skill loaded: Charts (/a/b)" gives "Charts".
 */
const LOADED_SKILL = /^\[Skill loaded: (.+?) \(\//;

export const skillRule: StepRule = ({ row, name, input, wording: { t } }) => {
  if (name !== 'my_skills') return null;
  if (input.action === 'search')
    return { label: t('chat.toolDidSearchSkills'), detail: generalDetail(input) };
  if (input.action !== 'use') return null;
  const id = filledText(input.skill_id).replace(/^\//, '');
  const loaded = typeof row.output === 'string' ? LOADED_SKILL.exec(row.output)?.[1] : undefined;
  // The name from the output comes first, then the id without its leading slash. An id like a UUID
  // would tell a reader nothing, so the detail stays empty.
  return { label: t('chat.toolDidUseSkill'), detail: loaded ?? (UUID_LIKE.test(id) ? '' : id) };
};

/**
 * This tool's action is derived from its other fields. Listing wins over a query, and the flag may
 * arrive as a boolean or as text.
 */
function historyAction(input: Fields): string {
  if (input.list_conversations === true || input.list_conversations === 'true') return 'list';
  return filledText(input.query) ? 'search' : 'read';
}

const ROUTINE_CHANGES = ['create', 'add', 'update', 'pause', 'resume', 'run_now'];
const PROVIDERS: ReadonlyMap<string, string> = new Map([
  ['chatgpt', 'ChatGPT'],
  ['claude', 'Claude'],
]);

export const actionRule: StepRule = ({ row, name, input, wording }) => {
  const action = name === 'conversation_history' ? historyAction(input) : filledText(input.action);
  // The table of labels decides what this rule covers: a pair of tool and action without an entry
  // gives null.
  const labels = actionLabelOf(name, action);
  if (!labels) return null;
  const label = wording.t(labels.labelKey);
  const detail = firstString(input, labels.detailFields);
  switch (name) {
    case 'conversation_history':
      return { label, detail: action === 'list' ? '' : detail };
    case 'knowledge_base': {
      const file = shownFileName(lastPart(filledText(input.file)));
      // A file whose name looks like a UUID leaves the detail empty; the general detail is used
      // only when no file is given.
      const fileDetail = UUID_LIKE.test(file) ? '' : file;
      return { label, detail: file ? fileDetail : detail };
    }
    case 'scheduled_tasks': {
      // The tool then answers with the routine's name, in 「」.
      const isNamedInOutput = !detail && ROUTINE_CHANGES.includes(action) && typeof row.output === 'string';
      // A detail from the input wins. Otherwise an output with 「Morning news」 gives "Morning
      // news", and one without such quotes gives an empty detail.
      return {
        label,
        detail: isNamedInOutput ? (/「([^「」]*)」/.exec(String(row.output))?.[1] ?? '') : detail,
      };
    }
    case 'import_history':
      // Upper and lower case don't matter, and a provider outside the map leaves the detail empty.
      return { label, detail: PROVIDERS.get(filledText(input.provider).toLowerCase()) ?? '' };
    case 'manage_connectors': {
      // This may be null for an unknown platform, and is passed on like that.
      const brand = matchPlatformBrand(filledText(input.platform));
      return { label, detail: connectorName(brand, wording.language), brand };
    }
    default:
      return { label, detail };
  }
};

export const agentRule: StepRule = ({ row, name, input, wording: { t } }) => {
  switch (name) {
    case 'agent':
      return { label: t('chat.toolDidAgent'), detail: firstString(input, ['description', 'subagent_type']) };
    case 'workflow':
      // The name in the workflow's state is preferred to the one in the input.
      return {
        label: t('chat.toolDidWorkflow'),
        detail: filledText(row.state?.name) || firstString(input, ['name', 'description']),
      };
    case 'message_agent':
      return { label: t('chat.toolDidMessageAgent'), detail: firstString(input, ['to', 'summary']) };
    case 'stop_task':
      return { label: t('chat.toolDidStopTask'), detail: textOrNumber(input.task_id) };
    case 'list_agents':
      return { label: t('chat.toolDidListAgents'), detail: '' };
    case 'expert_task':
      // Progress is shown only while the expert is running; afterwards the label stands alone.
      return {
        label: t('chat.toolDidExpert'),
        detail: row.status === 'running' ? lastLine(row.progress) : '',
      };
    default:
      return null;
  }
};

const CREATION_LABELS: ReadonlyMap<string, TextKey> = new Map([
  ['present_web_sources', 'chat.toolDidSources'],
  ['generate_image', 'chat.toolDidImage'],
  ['generate_video', 'chat.toolDidVideo'],
  ['generate_3d', 'chat.toolDid3d'],
  ['generate_presentation', 'chat.toolDidPpt'],
  ['extract_document_images', 'chat.stepDocImages'],
]);

export const creationRule: StepRule = ({ name, input, wording: { t } }) => {
  const path = pathDetail(filledText(input.path));
  if (name === 'office_pdf') return { label: t('chat.toolDidOfficePdf'), detail: path };
  if (name === 'autocad') return { label: t('chat.toolDidAutocad'), detail: path };
  if (name === 'illustrator') {
    // Only the first file is named, however many there are.
    const first = Array.isArray(input.files) ? filledText(input.files[0]) : '';
    return { label: t('chat.toolDidIllustrator'), detail: pathDetail(first) };
  }
  // The remaining tools differ only in their label, so a further one of this kind needs just an
  // entry in CREATION_LABELS.
  const key = CREATION_LABELS.get(name);
  return key ? { label: t(key), detail: generalDetail(input) } : null;
};
