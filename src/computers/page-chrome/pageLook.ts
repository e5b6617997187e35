/*
 * Gives the current theme's page colour, as a hook for use while rendering.
 */
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

export const useComputerPageColor = (): string => pageSurfaces(useTheme().colors).page;
