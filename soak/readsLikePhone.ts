import { environmentManager } from '@tanstack/react-query';

// On servers the query library doesn't refetch, and Node counts as one. Each app loads this module anew.
environmentManager.setIsServer(() => false);
