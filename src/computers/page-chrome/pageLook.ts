import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Background behind remote screens and their panels. */
export const useComputerPageColor = (): string => pageSurfaces(useTheme().colors).page;
