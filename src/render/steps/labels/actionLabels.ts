import type { TextKey } from '@/i18n/translation';

type ActionLabels = {
  actions: Readonly<Record<string, TextKey>>;
  /** For any other action. */
  other: TextKey;
  /** Fields of the tool's input that tell what the step is about. */
  detailFields: readonly string[];
};

const ACTION_LABELS = {
  conversation_history: {
    actions: { list: 'chat.stepHistoryChats', search: 'chat.stepHistorySearch' },
    other: 'chat.stepHistoryRead',
    detailFields: ['query'],
  },
  conversation_images: {
    actions: { list: 'chat.stepImagesList' },
    other: 'chat.stepImagesView',
    detailFields: [],
  },
  memory: {
    actions: { remember: 'chat.stepMemorySave', forget: 'chat.stepMemoryForget' },
    other: 'chat.stepMemoryRead',
    detailFields: ['text'],
  },
  scheduled_tasks: {
    actions: {
      runs: 'chat.stepRoutineRuns',
      create: 'chat.stepRoutineCreate',
      add: 'chat.stepRoutineCreate',
      update: 'chat.stepRoutineUpdate',
      pause: 'chat.stepRoutinePause',
      resume: 'chat.stepRoutineResume',
      delete: 'chat.stepRoutineDelete',
      run_now: 'chat.stepRoutineRunNow',
      quiet: 'chat.stepRoutineQuiet',
    },
    other: 'chat.stepRoutinesList',
    detailFields: ['title'],
  },
  manage_tasks: {
    actions: {
      list: 'chat.stepRemindersList',
      search: 'chat.stepRemindersSearch',
      add: 'chat.stepReminderAdd',
      update: 'chat.stepReminderUpdate',
      done: 'chat.stepReminderDone',
      cancel: 'chat.stepReminderCancel',
    },
    other: 'chat.toolDidTasks',
    detailFields: ['title', 'query'],
  },
  manage_calendar: {
    actions: {
      list: 'chat.stepCalendarList',
      search: 'chat.stepCalendarSearch',
      add: 'chat.stepEventAdd',
      update: 'chat.stepEventUpdate',
      delete: 'chat.stepEventDelete',
      delete_matching: 'chat.stepEventDelete',
    },
    other: 'chat.toolDidCalendar',
    detailFields: ['title', 'query'],
  },
  my_apps: {
    actions: {
      list: 'chat.stepAppsList',
      create: 'chat.stepAppCreate',
      update: 'chat.stepAppUpdate',
      check: 'chat.stepAppCheck',
      publish: 'chat.stepAppPublish',
      rename: 'chat.stepAppRename',
      delete: 'chat.stepAppDelete',
      share: 'chat.stepAppShare',
      access: 'chat.stepAppAccess',
      remove_shared: 'chat.stepAppRemoveShared',
    },
    other: 'chat.toolDidApps',
    detailFields: ['title', 'query'],
  },
  my_skills: {
    actions: {
      list: 'chat.stepSkillsList',
      get: 'chat.stepSkillGet',
      update: 'chat.stepSkillUpdate',
      delete: 'chat.stepSkillDelete',
    },
    other: 'chat.toolDidSkills',
    detailFields: ['name'],
  },
  knowledge_base: {
    actions: {
      read: 'chat.toolDidReadFile',
      grep: 'chat.stepFilesSearch',
      storage: 'chat.stepFilesStorage',
      rename: 'chat.stepFileRename',
      delete: 'chat.stepFileDelete',
      share: 'chat.stepFileShare',
      unshare: 'chat.stepFileUnshare',
    },
    other: 'chat.toolDidKb',
    detailFields: ['query', 'pattern'],
  },
  import_history: {
    actions: {
      prepare: 'chat.stepImportPrepare',
      status: 'chat.stepImportStatus',
      waiting_export: 'chat.stepImportWait',
    },
    other: 'chat.stepImportFind',
    detailFields: [],
  },
  manage_connectors: {
    actions: { install: 'chat.stepConnectorAdd', remove: 'chat.stepConnectorRemove' },
    other: 'chat.stepConnectorsList',
    detailFields: [],
  },
} satisfies Record<string, ActionLabels>;

const labelsByTool: ReadonlyMap<string, ActionLabels> = new Map(Object.entries(ACTION_LABELS));

export function actionLabelOf(tool: string, action: string) {
  const labels = labelsByTool.get(tool);
  if (!labels) return null;
  const key = Object.hasOwn(labels.actions, action) ? labels.actions[action] : undefined;
  return { labelKey: key ?? labels.other, detailFields: labels.detailFields };
}
