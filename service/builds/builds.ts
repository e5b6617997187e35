import { randomUUID } from 'node:crypto';
import type { Conversation } from '../chats/state';
import type { Service } from '../core/service';
import { addLibraryFile } from '../files/library';
import type { Build } from './state';

const BUILD_MS = 20_000;
const FILE_NAME = 'report.pdf';

/** Files that are written beside the chat. A build ends by itself; whoever asks next finds it done. */
export function createBuilds(service: () => Service) {
  /** Files that are being put into place, so that two questions at once make one file. */
  const delivering = new Map<string, Promise<void>>();

  const deliver = async (build: Build) => {
    const { files } = service();
    build.path = files.placeSeed(build.conversationId, FILE_NAME);
    const file = await addLibraryFile(
      service(),
      { accountId: build.accountId, name: FILE_NAME, sourceConversationId: build.conversationId },
      files.seedBytes(FILE_NAME),
    );
    build.fileId = file.id;
    build.status = 'done';
    service().changed();
  };

  return {
    start({ id, ownerId }: Conversation): Build {
      const build: Build = {
        id: randomUUID(),
        accountId: ownerId,
        conversationId: id,
        title: 'Report',
        endsAt: Date.now() + BUILD_MS,
        status: 'running',
        fileId: null,
        path: null,
      };
      service().state.builds.builds.push(build);
      return build;
    },

    async settled(build: Build): Promise<Build> {
      if (build.status === 'running' && Date.now() >= build.endsAt) {
        const work = delivering.get(build.id) ?? deliver(build).finally(() => delivering.delete(build.id));
        delivering.set(build.id, work);
        await work;
      }
      return build;
    },
  };
}

export type Builds = ReturnType<typeof createBuilds>;
