import { api } from '@/api/api';
import type { UiLanguage } from '@/i18n/languages';
import { installedBuild } from '@/platform/system/appInfo';
import { IS_PLAY_BUILD } from '@/platform/system/buildChannel';
import { isSkipped } from '../release/declinedVersions';
import { releaseNotes } from '../release/releaseNotes';
import { apkSize, apkUrl } from './apkAddress';
import { clearInstalledApk } from './apkDownload';
import { requiredBuild } from './requiredBuild';
import type { UpdateTarget } from './updateTarget';

export type Offer = UpdateTarget & {
  notes: readonly string[];
  /** Such as "54 MB"; empty if unknown. */
  size: string;
};

/**
 * Rejects if the server can't be reached. Null if there is nothing newer, or if a store updates the app
 * itself.
 */
export async function findOffer(language: UiLanguage): Promise<Offer | null> {
  if (!installedBuild) return null;
  await clearInstalledApk(installedBuild);
  if (IS_PLAY_BUILD) return null;

  const release = await api.appRelease();
  // A required update isn't offered: `RequiredUpdate` blocks the app instead.
  if (!release || requiredBuild(release, installedBuild, 'sideload')) return null;
  const build = release.android;
  const code = build?.versionCode ?? 0;
  const url = apkUrl(build?.url ?? '');
  if (!url || code <= installedBuild || (await isSkipped(code))) return null;
  const version = build?.version ?? '';
  return { version, code, url, notes: releaseNotes(build, version, language), size: await apkSize(url) };
}
