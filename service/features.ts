/*
 * Puts the features together: `seedState` gathers the first state of each under a key of its own,
 * and two lists gather the functions that make their routes. A route function gets the whole
 * `Service`, so it can also read the parts of other features. The order of `apiRoutes` matters:
 * where two features have routes for the same address, the earlier one in the list answers.
 * `Service` and `State` refer to each other across two modules, which works because both are
 * imported as types only and leave no cycle at run time.
 */
import type { Hono } from 'hono';
import { humanCheckSwitch } from './account/humanCheck';
import { accountRoutes } from './account/routes';
import { seedAccounts } from './account/state';
import { approvalRoutes } from './approvals/routes';
import { seedApprovals } from './approvals/state';
import { appRoutes } from './apps/routes';
import { appSiteRoutes } from './apps/siteRoutes';
import { seedApps } from './apps/state';
import { appVisitRoutes } from './apps/visitRoutes';
import { buildRoutes } from './builds/routes';
import { seedBuilds } from './builds/state';
import { cardRoutes } from './cards/routes';
import { chatRoutes, chatSwitches } from './chats/routes';
import { seedChats } from './chats/state';
import { browserRoutes, browserSwitches } from './cloud-browser/routes';
import { savedRoutes } from './cloud-browser/savedRoutes';
import { seedSaved } from './cloud-browser/savedState';
import { teachRoutes } from './cloud-browser/teaching';
import { communityRoutes, communitySwitches } from './community/routes';
import { seededWorks } from './community/seededPosts';
import { seedCommunity } from './community/state';
import { folderRoutes } from './computers/folders';
import { computerSwitches, livePictureRoutes } from './computers/live/routes';
import { computerRoutes } from './computers/routes';
import { sshRoutes } from './computers/ssh/routes';
import { seedComputers } from './computers/state';
import { connectionRoutes, connectionSwitches } from './connection/routes';
import { seedConnection } from './connection/state';
import { connectorRoutes, connectorSwitches } from './connectors/routes';
import { seedConnectors } from './connectors/state';
import type { ApiEnv } from './core/http';
import type { Service } from './core/service';
import { deckRoutes } from './decks/routes';
import { seedDecks } from './decks/state';
import { feedRoutes, feedSwitches } from './feed/routes';
import { seedFeed } from './feed/state';
import { chatFileRoutes } from './files/chatFiles';
import { libraryRoutes } from './files/library';
import { seedFiles } from './files/state';
import { importRoutes } from './imports/routes';
import { seedImports } from './imports/state';
import { memoryRoutes } from './memory/routes';
import { seedMemory } from './memory/state';
import { modelRoutes } from './models/routes';
import { seedModels } from './models/state';
import type { Grant } from './operations/grants';
import { operationRoutes } from './operations/routes';
import { projectRoutes } from './projects/routes';
import { seedProjects } from './projects/state';
import { pushRoutes, pushSwitches } from './push/routes';
import { seedPush } from './push/state';
import { releaseRoutes, releaseSwitches } from './releases/routes';
import { seedReleases } from './releases/state';
import { roomRoutes, roomSwitches } from './rooms/routes';
import { seedRooms } from './rooms/state';
import { routineRoutes, routineSwitches } from './routines/routes';
import { seedRoutines } from './routines/state';
import { linkRoutes } from './sharing/linkRoutes';
import { sharingRoutes } from './sharing/routes';
import { seededLinks } from './sharing/seededLinks';
import { seedSharing } from './sharing/state';
import { ownSkillRoutes } from './skills/ownSkills';
import { skillRoutes } from './skills/routes';
import { seedSkills } from './skills/state';
import { sourceRoutes } from './sources/routes';
import { speechRoutes } from './speech/routes';
import { todayRoutes, todaySwitches } from './today/routes';
import { seedToday } from './today/state';
import { answerRoutes } from './turns/answerRoutes';
import { turnRoutes, turnSwitches } from './turns/routes';
import { giftRoutes, giftSwitches } from './usage/giftRoutes';
import { inviteRoutes } from './usage/invites';
import { usageRoutes, usageSwitches } from './usage/routes';
import { seedUsage } from './usage/state';
import { storageRoutes, storageSwitches } from './usage/storageRoutes';
import { avatarRoutes } from './voice/avatarRoutes';
import { callRoutes, callSwitches } from './voice/callRoutes';
import { voiceLibraryRoutes } from './voice/libraryRoutes';
import { seedVoices } from './voice/state';
import { voiceListRoutes } from './voice/voiceRoutes';
import { workRoutes, workSwitches } from './works/routes';
import { seedWorks } from './works/state';

/** The initial state: plain records and lists, saved as one JSON file. */
export const seedState = () => {
  // Called once and kept, since its apps, files and shares go to three different parts below.
  // Taken from one result they stay one set, whatever ids the function gives them.
  const posted = seededWorks();
  // Needed twice below: the spread keeps the other fields of the part, then `apps` is replaced by
  // a longer list with the posted apps at its end.
  const apps = seedApps();
  // Same pattern as for the apps: fields such as `expired` stay as seeded, and only `library`
  // grows.
  const files = seedFiles();
  // A key is the name by which routes reach a part, as in `state.decks.looks`, and its name in the
  // saved JSON. `takeState` walks through these keys, so a renamed part starts again from its
  // seed. Each part has to be an object, because it is filled with `Object.assign`; a bare number
  // here would not be restored. A saved list replaces the seeded one as a whole, so records added
  // to a seed later show up only in a fresh state. Values must survive JSON: a `Date` would come
  // back as text.
  return {
    account: seedAccounts(),
    approvals: seedApprovals(),
    apps: { ...apps, apps: [...apps.apps, ...posted.apps] },
    builds: seedBuilds(),
    chats: seedChats(),
    community: seedCommunity(),
    computers: seedComputers(),
    connection: seedConnection(),
    connectors: seedConnectors(),
    decks: seedDecks(),
    feed: seedFeed(),
    files: { ...files, library: [...files.library, ...posted.files] },
    imports: seedImports(),
    memory: seedMemory(),
    models: seedModels(),
    operations: { grants: [] as Grant[] },
    projects: seedProjects(),
    push: seedPush(),
    releases: seedReleases(),
    rooms: seedRooms(),
    routines: seedRoutines(),
    saved: seedSaved(),
    sharing: { shares: [...seedSharing().shares, ...seededLinks(), ...posted.shares] },
    skills: seedSkills(),
    today: seedToday(),
    usage: seedUsage(),
    voices: seedVoices(),
    works: seedWorks(),
  };
};

/**
 * Derived from the seeds, so a part added above is known to all routes at once. A list that starts
 * empty needs its type spelled out, as `grants` has it, or nothing could be pushed to it.
 */
export type State = ReturnType<typeof seedState>;

/**
 * Called with the service to make the routes of one feature. The function may keep references to
 * parts of the state, as `deckRoutes` does with `decks`. So a part has to be changed in place:
 * `decks.looks` can get a new list, but a new `state.decks` would leave those routes with the old
 * object.
 */
type Routes = (service: Service) => Hono<ApiEnv>;

/** Below the API root of both ports. The first matching route answers. */
export const apiRoutes: readonly Routes[] = [
  connectionRoutes,
  accountRoutes,
  pushRoutes,
  releaseRoutes,
  feedRoutes,
  turnRoutes,
  answerRoutes,
  chatRoutes,
  cardRoutes,
  deckRoutes,
  projectRoutes,
  chatFileRoutes,
  libraryRoutes,
  buildRoutes,
  roomRoutes,
  sharingRoutes,
  linkRoutes,
  communityRoutes,
  computerRoutes,
  folderRoutes,
  sshRoutes,
  livePictureRoutes,
  browserRoutes,
  savedRoutes,
  teachRoutes,
  appVisitRoutes,
  appSiteRoutes,
  appRoutes,
  workRoutes,
  modelRoutes,
  memoryRoutes,
  importRoutes,
  skillRoutes,
  ownSkillRoutes,
  connectorRoutes,
  approvalRoutes,
  routineRoutes,
  todayRoutes,
  usageRoutes,
  storageRoutes,
  giftRoutes,
  inviteRoutes,
  operationRoutes,
  sourceRoutes,
  speechRoutes,
  voiceListRoutes,
  avatarRoutes,
  voiceLibraryRoutes,
  callRoutes,
];

/**
 * Addresses that steer the service instead of serving the app, such as `/close-feeds`, which ends
 * all event streams. `feedSwitches` asks for no signed-in account. As a list of their own, they
 * can be mounted apart from `apiRoutes` or left out.
 */
export const devRoutes: readonly Routes[] = [
  connectionSwitches,
  connectorSwitches,
  humanCheckSwitch,
  pushSwitches,
  releaseSwitches,
  feedSwitches,
  turnSwitches,
  chatSwitches,
  communitySwitches,
  computerSwitches,
  browserSwitches,
  callSwitches,
  roomSwitches,
  routineSwitches,
  todaySwitches,
  usageSwitches,
  storageSwitches,
  giftSwitches,
  workSwitches,
];
