import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Why the last attempt failed, read out at once. */
export function ErrorLine({ text }: { text: string | null }) {
  const { ui } = useTheme();
  if (!text) return null;
  return (
    <Text accessibilityLiveRegion="assertive" style={ui.error}>
      {text}
    </Text>
  );
}
