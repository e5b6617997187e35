import type { BuildBody } from '@/render/markup/cardTags';
import { AppBuild } from './AppBuild';
import { type BuildJob, isBuildLink, isFileBuild } from './buildJob';
import { FileBuild } from './FileBuild';
import { useBuildJob } from './useBuildJob';

export type BuildCardProps = {
  data: BuildBody;
  messageId: string;
  /** The chat in which the card stands. */
  conversationId: string;
};

/** What the cards of apps and files draw. `isLink`: the job belongs to another chat, to which they lead. */
export type BuildLook = { data: BuildBody; job: BuildJob; isLink: boolean; messageId: string };

/** An app or a file that is being made for a reply, or was. */
export const BuildCard = (props: BuildCardProps) =>
  props.data.resourceType === 'workflow' ? null : <BuildWorkspaceCard {...props} />;

export function BuildWorkspaceCard({ data, messageId, conversationId }: BuildCardProps) {
  const job = useBuildJob(data, messageId, conversationId);
  const Build = isFileBuild(data) ? FileBuild : AppBuild;
  return <Build data={data} job={job} isLink={isBuildLink(data)} messageId={messageId} />;
}
