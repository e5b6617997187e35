import { useLanguage } from '@/i18n/LanguageProvider';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { gate } from '../gate/gateState';
import { otaNotesFor } from './releaseNotes';

/** The first line about the version made at `createdAt`, unless the running version already has that change. */
export function useUpdateCaption(createdAt: number | null): string | undefined {
  const { language } = useLanguage();
  const release = gate.use((state) => state.release);
  const notes = createdAt === null ? null : otaNotesFor(release, new Date(createdAt), language);
  const isInRunningVersion = notes !== null && notes.after <= (bundleUpdater.running.createdAt ?? 0);
  return isInRunningVersion ? undefined : notes?.lines[0];
}
