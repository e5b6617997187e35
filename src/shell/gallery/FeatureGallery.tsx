import { TeachingSection } from '@/cloud-browser/teaching/TeachingSection';
import { ComposerSection } from '@/composer/gallery/ComposerSection';
import { LibraryComposerSection } from '@/composer/gallery/LibraryComposerSection';
import { PickersSection } from '@/composer/gallery/PickersSection';
import { ChromeSection } from '@/computers/page-chrome/ChromeSection';
import { BuildsSection } from '@/render/cards/gallery/BuildsSection';
import { CalculatorsSection } from '@/render/cards/gallery/CalculatorsSection';
import { ChartsSection } from '@/render/cards/gallery/ChartsSection';
import { PlatformCardsSection } from '@/render/cards/gallery/PlatformCardsSection';
import { QuestionsSection } from '@/render/cards/gallery/QuestionsSection';
import { SmallCardsSection } from '@/render/cards/gallery/SmallCardsSection';
import { RepliesSection } from '@/render/gallery/RepliesSection';
import { ShareImageSection } from '@/render/gallery/ShareImageSection';
import { SourcesSection } from '@/render/gallery/SourcesSection';
import { StepsSection } from '@/render/gallery/StepsSection';
import { SharingSection } from '@/sharing/gallery/SharingSection';
import { Gallery, type GallerySections } from '@/ui/gallery/Gallery';
import { PostersSection } from '@/update/gallery/PostersSection';
import { WorkspaceFilesSection } from '@/work/workspace-files/WorkspaceFilesSection';

export const FEATURES: GallerySections = {
  Replies: RepliesSection,
  'Sources and media': SourcesSection,
  Steps: StepsSection,
  'Shared picture': ShareImageSection,
  Questions: QuestionsSection,
  Calculators: CalculatorsSection,
  'Small cards': SmallCardsSection,
  'Platform cards': PlatformCardsSection,
  Charts: ChartsSection,
  'Builds and maps': BuildsSection,
  Composer: ComposerSection,
  'Library composer': LibraryComposerSection,
  Pickers: PickersSection,
  'Remote screens': ChromeSection,
  Teaching: TeachingSection,
  'Workspace files': WorkspaceFilesSection,
  Sharing: SharingSection,
  Posters: PostersSection,
};

export const FeatureGallery = () => <Gallery more={FEATURES} />;
