import { environmentManager } from '@tanstack/react-query';

// Servers read nothing again by themselves, and Node looks like one. Each app loads this anew.
environmentManager.setIsServer(() => false);
