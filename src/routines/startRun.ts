import { api } from '@/api/api';
import { sendOrFind } from '@/api/request/lostAnswers';
import type { UiLanguage } from '@/i18n/languages';

/**
 * Starts a run. If the answer is lost, it fails only if no run is going, because the user would then start a
 * second one.
 */
export const startRun = (id: string, language: UiLanguage) =>
  sendOrFind(
    () => api.runScheduleNow(id),
    async () => {
      const routines = await api.listSchedules(language);
      return routines.some((one) => one.id === id && one.is_running);
    },
  );
