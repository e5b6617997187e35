import { appAddress, siteAddress } from '../apps/records';
import { personRecord } from '../chats/people';
import type { Service } from '../core/service';
import { typeOfName } from '../files/sendFile';
import type { RoomCard } from '../rooms/state';
import { isPasswordActive, type OwnItem } from './access';
import type { Share } from './state';

export const shareAddress = ({ origins }: Pick<Service, 'origins'>, { kind, token }: Share) =>
  `${origins.international}/web/${kind === 'chat' ? 's' : 'share'}/${token}`;

const NOTE_LENGTH = 80;

/** The newest first. */
function versionsOf({ state }: Service, item: OwnItem) {
  if (item.kind === 'chat') return undefined;
  const versions =
    item.kind === 'app'
      ? item.access.versions.map(({ id, note }, place) => ({ id, index: place + 1, note }))
      : (state.files.library.find((one) => one.id === item.access.fileId)?.revisions ?? []).map(
          ({ version, note }) => ({ id: String(version), index: version, note }),
        );
  return versions.map((one) => ({ ...one, note: one.note.slice(0, NOTE_LENGTH) })).reverse();
}

function linkOf(service: Service, item: OwnItem) {
  if (item.kind !== 'app') return { link_url: shareAddress(service, item.access) };
  const site = siteAddress(service, item.access);
  return {
    link_url: appAddress(service, item.access),
    ...(site && { site: { host: new URL(site).host } }),
  };
}

export const accessRecord = (service: Service, item: OwnItem) => ({
  title: item.access.title,
  visibility: item.access.visibility,
  grants: item.access.grants.map(({ accountId }) => personRecord(service.state, accountId)),
  has_password: item.access.password !== null,
  password: item.access.password,
  password_supported: item.access.allowsPassword,
  password_active: isPasswordActive(item.access),
  pinned_version: item.access.pinnedVersion,
  versions: versionsOf(service, item),
  ...linkOf(service, item),
  ...(item.kind === 'chat' && {
    scope: item.access.messageId ? 'message' : 'conversation',
    snapshot_at: item.access.takenAt,
    conversation_id: item.access.conversationId,
  }),
});

export function shareCard(service: Service, { kind, access }: OwnItem): RoomCard {
  const { title } = access;
  if (kind === 'app') return { share: { kind, title, app_id: access.id, url: appAddress(service, access) } };
  return {
    share: {
      kind,
      title,
      share_token: access.token,
      url: shareAddress(service, access),
      ...(kind === 'file' && { mime_type: typeOfName(title) }),
    },
  };
}
