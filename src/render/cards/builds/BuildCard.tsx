import { type BuildBody, isBuildLink, isFileBuild } from '@/render/markup/cardTags';
import { AppBuild } from './AppBuild';
import type { BuildJob } from './buildJob';
import { FileBuild } from './FileBuild';
import { useBuildJob } from './useBuildJob';

type BuildCardProps = {
  data: BuildBody;
  messageId: string;
  /** The chat that shows the card; `data.conversationId` is the chat of the job. */
  conversationId: string;
};

export type BuildViewProps = {
  data: BuildBody;
  job: BuildJob;
  /** Whether a tap opens the chat in which the build runs. */
  isLink: boolean;
  messageId: string;
};

/** Builds of workflows have no card. */
export const BuildCard = (props: BuildCardProps) =>
  props.data.resourceType === 'workflow' ? null : <BuildWorkspaceCard {...props} />;

export function BuildWorkspaceCard({ data, messageId, conversationId }: BuildCardProps) {
  const job = useBuildJob(data, messageId, conversationId);
  const Build = isFileBuild(data) ? FileBuild : AppBuild;
  return <Build data={data} job={job} isLink={isBuildLink(data)} messageId={messageId} />;
}
