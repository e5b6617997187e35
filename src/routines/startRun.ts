import { api } from '@/api/api';
import { sendOrFind } from '@/api/request/lostAnswers';
import type { UiLanguage } from '@/i18n/languages';

/** If the server's answer is lost, checks whether a run is going, so that the user doesn't start a second one. */
export const startRun = (id: string, language: UiLanguage) =>
  sendOrFind(
    () => api.runScheduleNow(id),
    async () => {
      const routines = await api.listSchedules(language);
      return routines.some((one) => one.id === id && one.is_running);
    },
  );
