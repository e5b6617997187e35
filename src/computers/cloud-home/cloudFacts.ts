/*
 * Turns the cloud computer's reported state into what the interface shows: a status, a file count
 * and a sleep time. The functions are pure and accept a computer that is missing or not loaded
 * yet.
 */
import type { CloudComputer } from '@/api/endpoints/devices/computers';
import type { Translate } from '@/i18n/translation';
import type { ComputerStatus } from './ComputerCard';

type Cloud = CloudComputer | null | undefined;

const HOUR = 3600;

/**
 * The order decides: a requested handoff wins even while the state is "working". Unrecognised
 * states count as asleep.
 */
export function cloudStatus(cloud: Cloud, t: Translate): ComputerStatus | null {
  if (!cloud) return null;
  if (cloud.interaction?.handoff_requested) return { tone: 'attention', label: t('computer.statusNeedYou') };
  if (cloud.state === 'working') return { tone: 'working', label: t('computer.statusAiWorking') };
  if (cloud.state === 'idle') return { tone: 'live', label: t('computer.statusOnline') };
  return { tone: 'idle', label: t('computer.statusAsleep') };
}

export const fileCount = (cloud: Cloud): number =>
  cloud?.storage ? (cloud.storage.files ?? 0) : (cloud?.files?.length ?? 0);

/**
 * Whole hours stay hours (7200 gives 2), others become minutes (5400 gives 90).
 */
export function sleepText(seconds: number | null | undefined, t: Translate): string {
  if (!seconds) return '';
  return seconds % HOUR === 0
    ? t('computer.sleepHours', { count: seconds / HOUR })
    : t('computer.sleepMinutes', { count: Math.round(seconds / 60) });
}
