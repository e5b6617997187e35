import { type BuildBody, isBuildLink } from '@/render/markup/cardTags';
import { Sample } from '@/ui/gallery/Sample';
import { AppBuild } from '../builds/AppBuild';
import { type BuildJob, type BuildPhase, jobFromMessage } from '../builds/buildJob';
import { FileBuild } from '../builds/FileBuild';
import { MapCard } from '../map/MapCard';
import { ChatVideoCard } from '../video/ChatVideoCard';

const steps = [
  { tool: 'read_file', path: 'notes.md', status: 'completed', detail: '12 notes' },
  { tool: 'write_file', path: 'report.pdf', status: 'running', diff: '- old\n+ new' },
];
const file: BuildBody = {
  jobId: 'f',
  resourceType: 'file',
  conversationId: 'c',
  title: 'Report on the harbour',
};
const app: BuildBody = { jobId: 'a', title: 'Tide table for all harbours between Lisbon and Porto' };
const pdf = { file: 'made/report.pdf', name: 'Report on the harbour.pdf' };
const url = 'https://tides.example.com/';

const SAMPLES: readonly (readonly [string, BuildBody, BuildPhase, Partial<BuildJob>?])[] = [
  ['A file being made', file, 'running', { steps }],
  ['Done', file, 'done', { file: pdf, version: 3 }],
  ['Failed', file, 'failed', { steps }],
  ['In another chat', { ...file, mode: 'link' }, 'done', { file: pdf }],
  ['An app being made', app, 'running', { steps }],
  ['Done', app, 'done', { appUrl: url }],
  ['Changed', { ...app, kind: 'chat' }, 'done', { appUrl: url }],
  ['Stopped', app, 'cancelled'],
];

export const BuildsSection = () => (
  <>
    {SAMPLES.map(([name, data, phase, jobFields]) => {
      const Build = data.resourceType === 'file' ? FileBuild : AppBuild;
      return (
        <Sample key={`${name} ${data.jobId}`} title={name}>
          <Build
            data={data}
            job={{ ...jobFromMessage(data), phase, ...jobFields }}
            isLink={isBuildLink(data)}
            messageId=""
          />
        </Sample>
      );
    })}
    <Sample title="A place">
      <MapCard data={{ q: 'Harbour office, Lisbon', lat: 38.7, lng: -9.1 }} />
    </Sample>
    <Sample title="A place in a message">
      <MapCard plain data={{ lat: 38.7, lng: -9.1 }} />
    </Sample>
    <Sample title="A video that is gone">
      <ChatVideoCard source="/api/sandbox/none/files/download?path=gone.mp4" />
    </Sample>
  </>
);
