/*
 * Turns a work row into the texts and the access mark shown below its title. `workLines` is the
 * entry point and asks one helper for each line, and the helpers branch on the row's kind: doc,
 * grant, app or save. `Wording` carries what they need besides the row, namely translation,
 * language, fixed sentences, sort order and whether the list covers a single chat.
 */
import { type FileCardKind, fileCardKind, fileExtOf } from '@/files/cards/fileCardNames';
import { relTime } from '@/i18n/dateLabels';
import type { UiLanguage } from '@/i18n/languages';
import { appName } from '@/i18n/productNames';
import type { Translate } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { miniAppSiteHost } from '@/render/links/miniAppLinks';
import { fmtShare, shareViewerT } from '@/sharing/texts/shareTexts';
import { shareAccessLabel } from '@/sharing/texts/shareWording';
import type { AccessLine } from '@/work/library/FileListRow';
import { sourceChatTitle } from '@/work/library/sourceChats';
import { sharedFileExt } from '@/work/works-list/workCategories';
import type { WorkRow, WorkSort } from '@/work/works-list/workRecords';
import { workTime } from '@/work/works-list/workRows';
import type { WorksCopy } from './worksCopy';

/**
 * Stands in when a saved app's rating is missing or empty.
 */
const DEFAULT_AGE_RATING = '17+';

type Wording = {
  readonly t: Translate;
  readonly language: UiLanguage;
  readonly copy: WorksCopy;
  readonly sortBy: WorkSort;
  /** The list shows the files of one chat only, so that rows needn't name it. */
  readonly isOneChat: boolean;
};

const kindText = (t: Translate, kind: FileCardKind) => t(`fileCard.kind_${kind}`);

/**
 * Names the type of work. Documents go by the extension in their title. A shared file gets its
 * extension in capitals after the word for a file, so "pdf" adds "PDF". An app shows its site's
 * host, and the general app label if its address yields none.
 */
function kindLabel(row: WorkRow, { t, language, copy }: Wording): string {
  switch (row.kind) {
    case 'doc':
      return kindText(t, fileCardKind(fileExtOf(row.title)));
    case 'grant': {
      const viewerTexts = shareViewerT(language);
      return row.item.kind === 'chat'
        ? viewerTexts.kindChat
        : joinWithDots(viewerTexts.kindFile, sharedFileExt(row.item).toUpperCase());
    }
    case 'app':
      return miniAppSiteHost(row.item.app_url ?? '') ?? copy.kindApp;
    case 'save':
      return copy.kindApp;
  }
}

/**
 * The sort order goes to `workTime`, so the time shown can match the one the list is sorted by.
 */
const rowSubtitle = (row: WorkRow, wording: Wording) =>
  joinWithDots(kindLabel(row, wording), relTime(workTime(row, wording.sortBy), wording.language));

/**
 * Tells whom a work comes from. `||` makes an empty name fall back to the app's name just as a
 * missing one does. Docs and apps get no such line.
 */
function ownerLine({ kind, item }: WorkRow, language: UiLanguage): string {
  if (kind === 'grant')
    return fmtShare(shareViewerT(language).from, { name: item.owner?.name || appName(language) });
  if (kind === 'save')
    return joinWithDots(item.owner_name || appName(language), item.age_rating || DEFAULT_AGE_RATING);
  return '';
}

const ACCESS_ICONS = { private: 'lock-closed-outline', users: 'people-outline' } as const;

/**
 * Only apps and docs with a stored visibility have an access mark. Any visibility other than
 * "private" or "users" is treated as "link" and gets the globe, so a value unknown here reads as
 * the widest access, not the narrowest.
 */
function accessLine({ kind, item }: WorkRow, language: UiLanguage): AccessLine | undefined {
  if ((kind !== 'app' && kind !== 'doc') || !item.share_visibility) return undefined;
  const { share_visibility: storedVisibility, share_password_active: password_active } = item;
  const visibility =
    storedVisibility === 'private' || storedVisibility === 'users' ? storedVisibility : 'link';
  return {
    icon: visibility === 'link' ? 'globe-outline' : ACCESS_ICONS[visibility],
    label: shareAccessLabel({ visibility, password_active }, language),
  };
}

type WorkLines = {
  readonly subtitle: string;
  readonly owner: string;
  readonly source: string;
  readonly access?: AccessLine;
};

/** The lines below a work's title. Texts that don't apply are empty. */
export function workLines(row: WorkRow, wording: Wording): WorkLines {
  const { copy, isOneChat, language, t } = wording;
  // Holds the conversation's id or something falsy, and only its truthiness counts. Grants, saves
  // and apps never name a chat.
  const isFromChat = row.kind === 'doc' && !isOneChat && row.item.source_conversation_id;
  return {
    subtitle: rowSubtitle(row, wording),
    owner: ownerLine(row, language),
    source: isFromChat ? fmtShare(copy.from, { title: sourceChatTitle(row.item.source_title, t) }) : '',
    access: accessLine(row, language),
  };
}

/**
 * Docs and grants are never disabled. For apps and saves any status but "live" disables the row, a
 * missing one included.
 */
export const isDisabled = ({ kind, item }: WorkRow): boolean =>
  (kind === 'app' || kind === 'save') && item.status !== 'live';
