import { api } from '@/api/api';
import type { UiLanguage } from '@/i18n/languages';
import { installedBuild } from '@/platform/system/appInfo';
import { IS_PLAY_BUILD } from '@/platform/system/buildChannel';
import { isSkipped } from '../release/declinedVersions';
import { releaseNotes } from '../release/releaseNotes';
import { apkSize, apkUrl } from './apkAddress';
import { clearInstalledApk } from './apkDownload';
import { requiredBuild } from './requiredBuild';
import { type UpdateTarget, versionOf } from './updateTarget';

/** A newer build that may be installed, with what is told of it. */
export type Offer = UpdateTarget & {
  notes: readonly string[];
  /** As people read it; "" when unknown. */
  size: string;
};

/** Fails when the server can't be asked. Stores offer their builds themselves. */
export async function findOffer(language: UiLanguage): Promise<Offer | null> {
  if (!installedBuild) return null;
  await clearInstalledApk(installedBuild);
  if (IS_PLAY_BUILD) return null;

  const release = await api.appRelease();
  // What has to be installed is no offer: the wall is on its way.
  if (!release || requiredBuild(release, installedBuild, 'sideload')) return null;
  const build = release.android;
  const code = build?.versionCode ?? 0;
  const url = apkUrl(build?.url);
  if (!url || code <= installedBuild || (await isSkipped(code))) return null;
  const version = versionOf(build);
  return { version, code, url, notes: releaseNotes(build, version, language), size: await apkSize(url) };
}
