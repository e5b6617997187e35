import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Behind remote screens, and all that covers them. */
export const useComputerPageColor = (): string => pageSurfaces(useTheme().colors).page;
