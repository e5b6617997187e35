import { CardTile } from '@/files/cards/FileCardRow';
import { WorkIconTile } from '@/files/icons/WorkIconTile';
import type { WorkIcon } from '@/files/icons/workIcons';
import type { IconName } from '@/ui/icons/Ionicons';

type WorkTileProps = {
  icon: WorkIcon | null;
  glyph: IconName;
};

export const WorkTile = ({ icon, glyph }: WorkTileProps) => (
  <WorkIconTile icon={icon} size={40} radius={10} fallback={<CardTile icon={glyph} />} />
);
