import type { IconName } from '@/ui/icons/Ionicons';

/** Undefined while loading: the row is then shown, because most accounts have the feature. */
type Offered = Record<'calls' | 'videoCalls' | 'ownKeys' | 'operations', boolean | undefined>;

type FeatureRow = { name: string; icon: IconName; page: string; needs?: keyof Offered };

const FEATURES = [
  { name: 'memory', icon: 'lucide:brain', page: '/memory' },
  { name: 'voice', icon: 'mic-outline', page: '/voice-settings', needs: 'calls' },
  { name: 'avatars', icon: 'videocam-outline', page: '/avatar-settings', needs: 'videoCalls' },
  { name: 'computers', icon: 'desktop-outline', page: '/computers' },
  { name: 'modelKeys', icon: 'key-outline', page: '/model-keys', needs: 'ownKeys' },
  { name: 'operations', icon: 'analytics-outline', page: '/admin-usage', needs: 'operations' },
] as const satisfies readonly FeatureRow[];

export const featureRows = (offered: Offered) =>
  FEATURES.map((row) => ({ ...row, isOffered: 'needs' in row ? offered[row.needs] : true })).filter(
    ({ isOffered }) => isOffered !== false,
  );

export type FeatureName = (typeof FEATURES)[number]['name'];
