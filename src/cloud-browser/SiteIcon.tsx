/*
 * Shows a website's icon, or a globe if there is no host or the icon failed to load.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { siteIconUrl } from '@/render/citations/favicons';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SiteIconProps = { host: string | null | undefined; size?: number };

export function SiteIcon({ host, size = 20 }: SiteIconProps) {
  const { colors } = useTheme();
  // Holds the host instead of a flag, so another host gets its own attempt: after a.example
  // failed, b.example is still loaded.
  const [failedHost, setFailedHost] = useState<string | null>(null);
  if (!host || failedHost === host)
    return <Ionicons name="globe-outline" size={size} color={colors.textDim} />;
  return (
    <Image
      accessibilityLabel=""
      source={siteIconUrl(host)}
      onError={() => setFailedHost(host)}
      style={{ width: size, height: size, borderRadius: 4 }}
    />
  );
}
