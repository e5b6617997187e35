import { api } from '@/api/api';
import { arrived } from '@/api/request/answered';
import type { UiLanguage } from '@/i18n/languages';

/** Fails only when nothing runs: whoever is told so starts it again. */
export const startRun = (id: string, language: UiLanguage) =>
  arrived(
    () => api.runScheduleNow(id),
    async () => {
      const routines = await api.listSchedules(language);
      return routines.some((one) => one.id === id && one.is_running);
    },
  );
