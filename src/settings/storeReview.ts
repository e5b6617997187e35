import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, toUiLanguage } from '@/i18n/languages';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { pause } from '@/lib/pause';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { IS_CN_STORE_BUILD } from '@/platform/system/buildChannel';
import { reviewDialog } from '@/platform/system/reviewDialog';
import { openAppLink, openSystemLink } from '@/platform/system/systemLinks';

const STORED_KEY = 'duriv.storeReview.v1';
const GOOD_REPLIES_NEEDED = 2;
/** At most one request for a rating in 120 days. */
const MIN_PAUSE_MS = 120 * 86_400_000;
/** The app first shows its own thanks for the rating. */
const ASK_AFTER_MS = 800;

const PACKAGE = 'io.duriv.mobile';
const LABELS = inlineCopy({ en: 'Rate QEL AI', 'zh-CN': '给纳沃AI评分', 'zh-TW': '給纳沃AI評分' });

/**
 * `ups` counts the replies rated as good on this device. `askedAt` is 0 if the user was never asked for a
 * review.
 */
type Praise = { ups: number; askedAt: number };

const countOf = (value: unknown) => (typeof value === 'number' && value > 0 ? value : 0);

function readPraise(text: string | null): Praise {
  const stored = parseJson(text ?? '');
  return isRecord(stored)
    ? { ups: countOf(stored.ups), askedAt: countOf(stored.askedAt) }
    : { ups: 0, askedAt: 0 };
}

let isCounting = false;

/** Call when the user has rated a reply as good. Now and then, this asks for a review in the app store. */
export async function noteGoodReply(): Promise<void> {
  if (!reviewDialog || isCounting || IS_CN_STORE_BUILD) return;
  isCounting = true;
  try {
    const { ups, askedAt } = readPraise(await keyValueStorage.getItem(STORED_KEY));
    const now = Date.now();
    const isTime = ups + 1 >= GOOD_REPLIES_NEEDED && now - askedAt >= MIN_PAUSE_MS;
    const willAsk = isTime && (await reviewDialog.isAvailableAsync().catch(() => false));
    const praise: Praise = { ups: ups + 1, askedAt: willAsk ? now : askedAt };
    await keyValueStorage.setItem(STORED_KEY, JSON.stringify(praise));
    if (willAsk) void pause(ASK_AFTER_MS).then(() => reviewDialog?.requestReview().catch(() => {}));
  } catch {
    // If counting fails, the next good rating counts.
  } finally {
    isCounting = false;
  }
}

/** All stores that offer the app take ratings. */
export const canRateInStore = true;

export const rateAppLabel = (language: string): string => LABELS[copyLang(toUiLanguage(language))];

export async function openStoreReviewPage(): Promise<boolean> {
  if (await openAppLink(`market://details?id=${PACKAGE}`)) return true;
  if (IS_CN_STORE_BUILD) return false;
  return openSystemLink(`https://play.google.com/store/apps/details?id=${PACKAGE}`).then(
    () => true,
    () => false,
  );
}
