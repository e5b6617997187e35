import type { TextKey } from '@/i18n/translation';

type ActionLabels = {
  actions: Readonly<Record<string, TextKey>>;
  other: TextKey;
  detail: readonly string[];
};

const TOOLS = {
  conversation_history: {
    actions: { list: 'chat.stepHistoryChats', search: 'chat.stepHistorySearch' },
    other: 'chat.stepHistoryRead',
    detail: ['query'],
  },
  conversation_images: {
    actions: { list: 'chat.stepImagesList' },
    other: 'chat.stepImagesView',
    detail: [],
  },
  memory: {
    actions: { remember: 'chat.stepMemorySave', forget: 'chat.stepMemoryForget' },
    other: 'chat.stepMemoryRead',
    detail: ['text'],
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
    detail: ['title'],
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
    detail: ['title', 'query'],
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
    detail: ['title', 'query'],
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
    detail: ['title', 'query'],
  },
  my_skills: {
    actions: {
      list: 'chat.stepSkillsList',
      get: 'chat.stepSkillGet',
      update: 'chat.stepSkillUpdate',
      delete: 'chat.stepSkillDelete',
    },
    other: 'chat.toolDidSkills',
    detail: ['name'],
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
    detail: ['query', 'pattern'],
  },
  import_history: {
    actions: {
      prepare: 'chat.stepImportPrepare',
      status: 'chat.stepImportStatus',
      waiting_export: 'chat.stepImportWait',
    },
    other: 'chat.stepImportFind',
    detail: [],
  },
  manage_connectors: {
    actions: { install: 'chat.stepConnectorAdd', remove: 'chat.stepConnectorRemove' },
    other: 'chat.stepConnectorsList',
    detail: [],
  },
} satisfies Record<string, ActionLabels>;

const BY_TOOL: ReadonlyMap<string, ActionLabels> = new Map(Object.entries(TOOLS));

export function actionLabelOf(tool: string, action: string) {
  const found = BY_TOOL.get(tool);
  if (!found) return null;
  const key = Object.hasOwn(found.actions, action) ? found.actions[action] : undefined;
  return { labelKey: key ?? found.other, detail: found.detail };
}
