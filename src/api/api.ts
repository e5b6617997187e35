import { accountCalls } from './endpoints/account/accountDetails';
import { administrationCalls } from './endpoints/account/administration';
import { consentCalls } from './endpoints/account/consents';
import { giftCalls } from './endpoints/account/gifts';
import { historyImportCalls } from './endpoints/account/historyImports';
import { memoryCalls } from './endpoints/account/memory';
import { modelKeyCalls } from './endpoints/account/modelKeys';
import { preferenceCalls } from './endpoints/account/preferences';
import { signInCalls } from './endpoints/account/signIn';
import { usageCalls } from './endpoints/account/usage';
import { botInboxCalls } from './endpoints/chat/botInbox';
import { chatFileCalls } from './endpoints/chat/chatFiles';
import { conversationCalls } from './endpoints/chat/conversations';
import { messageCalls } from './endpoints/chat/messages';
import { replyControlCalls } from './endpoints/chat/replyControl';
import { replySourceCalls } from './endpoints/chat/replySources';
import { threadCalls } from './endpoints/chat/threads';
import { appReleaseCalls } from './endpoints/devices/appReleases';
import { cloudBrowserCalls } from './endpoints/devices/cloudBrowser';
import { computerCalls } from './endpoints/devices/computers';
import { pushCalls } from './endpoints/devices/push';
import { chatMemberCalls } from './endpoints/people/chatMembers';
import { communityCalls } from './endpoints/people/community';
import { friendCalls } from './endpoints/people/friends';
import { subscribeRoom } from './endpoints/people/roomEvents';
import { roomCalls } from './endpoints/people/rooms';
import { sharingCalls } from './endpoints/people/sharing';
import { speechCalls } from './endpoints/voice/speech';
import { voiceCallCalls } from './endpoints/voice/voiceCalls';
import { buildJobCalls } from './endpoints/work/buildJobs';
import { connectorCalls } from './endpoints/work/connectors';
import { libraryCalls } from './endpoints/work/library';
import { miniAppCalls } from './endpoints/work/miniApps';
import { presentationCalls } from './endpoints/work/presentations';
import { projectCalls } from './endpoints/work/projects';
import { routineCalls } from './endpoints/work/routines';
import { skillCalls } from './endpoints/work/skills';
import { todayCalls } from './endpoints/work/today';
import { workCalls } from './endpoints/work/works';

/** Every operation of the server. Failures are `ApiError`s unless a method says otherwise. */
export const api = {
  ...accountCalls,
  ...administrationCalls,
  ...appReleaseCalls,
  ...botInboxCalls,
  ...buildJobCalls,
  ...chatFileCalls,
  ...chatMemberCalls,
  ...cloudBrowserCalls,
  ...communityCalls,
  ...computerCalls,
  ...connectorCalls,
  ...consentCalls,
  ...conversationCalls,
  ...friendCalls,
  ...giftCalls,
  ...historyImportCalls,
  ...libraryCalls,
  ...memoryCalls,
  ...messageCalls,
  ...miniAppCalls,
  ...modelKeyCalls,
  ...preferenceCalls,
  ...presentationCalls,
  ...projectCalls,
  ...pushCalls,
  ...replyControlCalls,
  ...replySourceCalls,
  ...roomCalls,
  ...routineCalls,
  ...sharingCalls,
  ...signInCalls,
  ...skillCalls,
  ...speechCalls,
  ...threadCalls,
  ...todayCalls,
  ...usageCalls,
  ...voiceCallCalls,
  ...workCalls,
  subscribeRoom,
};
